using Vexo.Persistence;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>A teacher or parent begins with no profiles and the teacher mode on, and takes all profiles along at the logout.</summary>
public sealed class TeacherLoginAccessController(
    ILoginAccessController loginAccessController,
    ISyncProfileManager profileManager,
    TeacherMode teacherMode,
    IUserPlaySessionManager userPlaySessionManager,
    LocaleManager localeManager,
    DataStorageManager dataStorageManager,
    StoreOpenGame? storeOpenGame = null) : UserLoginAccessController(loginAccessController, profileManager, localeManager)
{
    public override async Task<IUserInfo> Login(CancellationToken cancellationToken)
    {
        Log.Info("===> Logging in teacher");
        var user = await loginAccessController.Login(cancellationToken);
        ClearUnwantedProfiles();
        teacherMode.Active = true;
        return user;
    }

    public override async Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false)
    {
        Log.Info("===> Logging out teacher");
        List<IProfile> profiles = [.. profileManager];
        // A child may be playing: what is not in the file would reach neither disk nor cloud.
        storeOpenGame?.Invoke();
        dataStorageManager.PersistChanges();
        if (!forceLogout)
            await SynchronizeBeforeLogout(profiles, cancellationToken);
        profiles.ForEach(Remove);
        localeManager.GoBackToDefault();
        teacherMode.Active = false;
        var user = await loginAccessController.Logout(cancellationToken);
        await userPlaySessionManager.Quit();
        return user;
    }

    async Task SynchronizeBeforeLogout(List<IProfile> profiles, CancellationToken token)
    {
        foreach (var result in await profiles.Select(profile => profileManager.Synchronize(profile, token)).WhenAllOrException())
            if (!result.IsSuccess && !IsStateConflict(result.Exception))
                throw new LoginAccessException("Some profile could not be synchronized", result.Exception);
    }

    void Remove(IProfile profile)
    {
        try
        {
            dataStorageManager.SetEnabled(profile.Id, false);
            profileManager.Remove(profile);
        }
        catch (Exception e)
        {
            Log.Fault(e, "the removal of a profile at the logout");
        }
    }
}
