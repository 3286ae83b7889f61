using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Sound;

public static class SoundTemplates
{
    public static void Define(Resources resources) =>
        resources.DefineTemplate("SoundObject", static _ => new("SoundObject") { new AudioSource(), new TimedAutodestroy() });
}
