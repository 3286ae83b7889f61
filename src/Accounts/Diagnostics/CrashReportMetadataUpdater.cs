/*
 * Keeps three entries of the crash metadata in step with the session: user id and type follow the
 * sign-in event, the current profile follows a subscription to the profile list. Initialize starts
 * both and Dispose ends both.
 */
namespace Quillfen.AccountServices.Utilities;

/// <summary>Has the report of a crash say who was signed in, and which profile was current.</summary>
public sealed class CrashReportMetadataUpdater(IUserTypeManager userTypeManager, ILoginAccessController loginAccess, ISyncProfileManager profileManager, World world)
    : IInitializable, IDisposable
{
    const string Nobody = "none";

    IDisposable? listStates;

    Dictionary<string, string> Metadata => world.Application.CrashMetadata;

    public void Initialize()
    {
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
        listStates = profileManager.Subscribe(list => Metadata["currentProfile"] = string.IsNullOrEmpty(list.current) ? Nobody : list.current);
        // Writes the state as it is now, without waiting for a first change; with nobody signed
        // in, both entries become "none".
        OnCurrentUserChanged(loginAccess.CurrentUser);
    }

    public void Dispose()
    {
        loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;
        listStates?.Dispose();
    }

    void OnCurrentUserChanged(IUserInfo? user) =>
        (Metadata["userid"], Metadata["usertype"]) = user == null ? (Nobody, Nobody) : (user.Id, userTypeManager.UserType.ToString());
}
