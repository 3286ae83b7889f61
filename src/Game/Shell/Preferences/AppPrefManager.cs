using Quillfen.Tallyvale.Localization;

namespace Quillfen.Tallyvale;

/// <summary>Keeps the language and the volume of the music for all profiles.</summary>
public sealed class AppPrefManager
{
    public const float MusicDefaultVolume = 0.4f;

    public float musicVolume = MusicDefaultVolume;

    public TextManager.Language CurrentLanguage { get; private set; }
    public TextManager.SubLanguage CurrentSubLanguage { get; private set; }

    public void Save() { }
}
