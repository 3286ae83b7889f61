/*
 * Signs a student in and out while keeping the profile in step with the cloud. Login makes a fresh
 * profile from the user, clears the unwanted ones and lets the synchronization add and select it;
 * FillIn then settles what is still blank. Logout saves first, takes the profile away, and only
 * then resets the language, leaves the session and signs out. A failed synchronization surfaces as
 * a LoginAccessException and, at the logout, leaves the student signed in.
 */
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>A student's profile comes from the cloud at the login, as the only one, and goes back there at the logout.</summary>
public sealed class StudentLoginAccessController(
    ISyncProfileManager profileManager,
    IUserPlaySessionManager userPlaySessionManager,
    ILoginAccessController loginAccessController,
    TeacherMode teacherMode,
    LocaleManager localeManager,
    DataStorageManager dataStorageManager,
    StoreOpenGame? storeOpenGame = null) : UserLoginAccessController(loginAccessController, profileManager, localeManager)
{
    public const string NoAvatar = "none";

    public override async Task<IUserInfo> Login(CancellationToken cancellationToken)
    {
        Log.Info("===> Start login for student");
        teacherMode.Active = false;
        var user = await loginAccessController.Login(cancellationToken);
        var profile = new Profile(user.Id, user.UserName);
        // A marker that FillIn looks for: if it is still there after the synchronization, the
        // cloud brought no avatar.
        profile.SetAvatar(NoAvatar);
        ClearUnwantedProfiles();
        try
        {
            await profileManager.SynchronizedAddAndSelect(profile, cancellationToken);
            return user;
        }
        catch (Exception e)
        {
            throw NotSynchronized(e);
        }
        finally
        {
            // Runs after a failure as well, before the exception reaches the caller, so the marker
            // does not stay in the profile.
            FillIn(profile);
        }
    }

    public override async Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false)
    {
        Log.Info("===> Logging out student");
        storeOpenGame?.Invoke();
        dataStorageManager.PersistChanges();
        if (profileManager.Current is { } profile)
        {
            // Comes after PersistChanges, so that the last changes are stored before storage for
            // this profile is shut.
            dataStorageManager.SetEnabled(profile.Id, false);
            if (forceLogout)
                profileManager.Remove(profile);
            else
                await SynchronizeBeforeLogout(profile, cancellationToken);
        }
        localeManager.GoBackToDefault();
        userPlaySessionManager.Quit().Forget("the way back to the login");
        teacherMode.Active = false;
        return await loginAccessController.Logout(cancellationToken);
    }

    async Task SynchronizeBeforeLogout(IProfile profile, CancellationToken token)
    {
        try
        {
            await profileManager.SynchronizedRemove(profile, token);
        }
        catch (Exception e) when (IsStateConflict(e))
        {
            // On a state conflict the local profile is dropped without the upload, and the logout
            // goes on.
            profileManager.Remove(profile);
        }
        catch (Exception e)
        {
            // Storage is opened again because the throw stops Logout before its remaining steps,
            // and the student keeps playing with this profile.
            dataStorageManager.SetEnabled(profile.Id, true);
            throw NotSynchronized(e);
        }
    }

    /// <summary>What the cloud has not brought. An empty avatar leads the student to the choice of one.</summary>
    void FillIn(IProfile profile)
    {
        // Both are read before either is written, since the writes below would make the tests
        // fail.
        var (lacksAvatar, lacksCulture) = (profile.GetAvatar() == NoAvatar, string.IsNullOrEmpty(profile.GetCultureName()));
        if (lacksAvatar)
            profile.SetAvatar("");
        if (lacksCulture)
            profile.SetCultureName(localeManager.DefaultLocaleUI.CultureName);
        // A profile that has not reached the cloud's copy must not write its blanks over it.
        if ((lacksAvatar || lacksCulture) && profileManager.Contains(profile))
            profileManager.SynchronizedUpdate(profile, CancellationToken.None).ForgetSynchronization();
    }

    static LoginAccessException NotSynchronized(Exception cause) => new($"Impossible to synchronize: {cause.Message}", cause);
}
