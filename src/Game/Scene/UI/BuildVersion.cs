namespace Quillfen.Tallyvale.Utilities;

/// <summary>Writes the version of this build into the text beside it.</summary>
public sealed class BuildVersion : Component
{
    protected override void OnStarted() => Get<TextMesh>()!.Text = "V" + BuildEnv.instance.GetFullVersionNumber();
}
