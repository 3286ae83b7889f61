namespace Zumlo.Family.Login;

/// <summary>Lets the report of a crash say who was signed in.</summary>
public sealed class LoginAccessCrashReporterMetadata(ZumloFamilyManager manager) : Component
{
    const string useridKey = "userid";

    protected override void OnStarted()
    {
        Note(manager.LoginAccessController.CurrentUserID);
        manager.LoginAccessController.OnCurrentUserChanged += Note;
    }

    protected override void OnDestroyed() => manager.LoginAccessController?.OnCurrentUserChanged -= Note;

    void Note(string? userId)
    {
        if (string.IsNullOrEmpty(userId))
            World.Application.CrashMetadata.Remove(useridKey);
        else
            World.Application.CrashMetadata[useridKey] = userId;
    }
}
