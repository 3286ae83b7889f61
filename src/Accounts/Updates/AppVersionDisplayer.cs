namespace Quillfen.AccountServices.AppVersion.VersionDisplayer;

/// <summary>Writes the version of this build into a label.</summary>
public sealed class AppVersionDisplayer(Label label, AppVersionDisplayer.Mode mode = AppVersionDisplayer.Mode.FullVersion) : Component
{
    public enum Mode { Version = 0, FullVersion = 1 }

    protected override void OnStarted() => label.Text = mode == Mode.FullVersion ? AppInfoUtility.GetFullVersion() : AppInfoUtility.GetVersion();
}
