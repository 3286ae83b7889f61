using System.Reactive.Threading.Tasks;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;
using ZumloFamily.Runtime.Profiles;

namespace Zumlo.Family;

// The ways between the game, the parents' area and the hub. Nobody waits for them.
public sealed partial class ZumloFamilyManager
{
    const float PatienceWithRenewal = 3;

    bool parentAccessGranted;
    Task quickMenuLoad = Task.CompletedTask;

    bool HasCloud => Settings.ProfileSystemInstaller.SynchronizationMode == ZumloFamily.Profiles.ProfileSystemInstaller.SyncMode.Synchronized;

    public static void AllowPortraitOrientation() =>
        new OrientationSettings { autorotateToPortraitAllowed = true, autorotateToPortraitUpsideDownAllowed = true }.Apply();

    public static void DisablePortraitOrientation()
    {
        var held = World.Current.Screen.Orientation;
        new OrientationSettings { screenOrientation = held is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown ? ScreenOrientation.LandscapeLeft : held }.Apply();
    }

    /// <summary>Enters the game as the current child. A parent's account must have chosen one first.</summary>
    public void GoToGame()
    {
        Analytics.SetUserProperty("is_stub_user", Session.Data.IsStubUser);
        startGame?.Invoke();
        startGame = null;
        if (Settings.orientationSettings.forceOrientationOnIntroFlowComplete)
            Settings.orientationSettings.Apply();

        var id = ProfileManager.Current?.Id ?? Profile.DefaultId;
        if (id is ProfileAutoStateTransferor.LegacyDefaultId or Profile.DefaultId && Session.Data is { IsStubUser: false, hadAccessToGameLastTimeOnline: true })
        {
            Log.Info("Try GoToGameMenu");
            GoToGameMenu();
            return;
        }
        Log.Info($"GoToGameStartProfile profile.Id:{id}");
        parentAccessGranted = false;
        SceneTransitioner.Start(async (token, _) =>
        {
            var profile = ProfileManager.Current ?? new Profile();
            var former = ProfileSessionManager.GetCurrent()?.Profile;
            var hasCloudAnswered = await TrySynchronize(ProfileManager.Current, token);
            if ((hasCloudAnswered || !HasCloud) && new ProfileAutoStateTransferor(ProfileStateManagerFactory).TryAutoStateTransfer(profile))
                await TrySynchronize(profile, token); // before the child plays on another computer
            await ProfileSessionManager.Start(profile);
            if (former != null && !former.Equals(profile))
                TrySynchronize(ProfileManager.Get(former.Id), CancellationToken.None).Forget($"sending the game of {former}"); // its last save came after its session
        });
    }

    public void GoToGameOrAppsHub()
    {
        if (string.IsNullOrEmpty(ReferrerApp) && Settings.showAppsHubAtStart && Session.Data.sessionCount > Settings.sessionsBeforeShowingAppsHub)
            GoToAppsHubMenu();
        else
            GoToGame();
    }

    public void GoToAppsHubMenu()
    {
        DisablePortraitOrientation();
        SceneTransitioner.Start(async (token, _) =>
        {
            await SynchronizeProfileIfNecessary(ProfileManager.Current, token);
            await World.Scenes.Load(FamilyScenes.AppsHub);
        });
    }

    /// <summary>To the parents' area. Out of a game, the session's own command leads there.</summary>
    public void GoToGameMenu()
    {
        Log.Info(nameof(GoToGameMenu));
        SceneTransitioner.Start((_, _) => ProfileSessionManager.GetCurrent() is { } playing
            ? ProfileSessionManager.Quit(ProfileManager.Current ?? playing.Profile)
            : World.Scenes.Load(FamilyScenes.GameMenu));
    }

    /// <summary>A window's focus can come back twice before the scene is there.</summary>
    public void GoToQuickGameMenu()
    {
        if (quickMenuLoad.IsCompleted)
            (quickMenuLoad = World.Scenes.LoadBeside(FamilyScenes.QuickGameMenu)).Forget("the quick game menu");
    }

    /// <summary>A gate that was passed stays open until the game is entered.</summary>
    public void GoTroughParentGate(Action? onAgeVerified, Action? onClose, bool showCloseButton)
    {
        if (parentAccessGranted)
        {
            onAgeVerified?.Invoke();
            return;
        }
        Analytics.LogEvent("Reach Parent Gate Screen");
        (showCloseButton ? UserDialogManager.RequestCancellableParentsGateDialog() : UserDialogManager.RequestParentsGateDialog()).Subscribe(this, answer =>
        {
            var isPassed = answer == ParentsGateDialogResult.AgeVerified;
            parentAccessGranted |= isPassed;
            (isPassed ? onAgeVerified : onClose)?.Invoke();
        });
    }

    /// <summary>Never fails: a child plays with what is on this device rather than not at all.</summary>
    public async Task<IProfile?> SynchronizeProfileIfNecessary(IProfile? profile, CancellationToken token)
    {
        await TrySynchronize(profile, token);
        return profile;
    }

    /// <returns>Whether the cloud has told of this child's game just now.</returns>
    async Task<bool> TrySynchronize(IProfile? profile, CancellationToken token)
    {
        if (profile == null || !LoginAccessController.LoggedIn)
            return false;
        try
        {
            var synchronizer = ProfileSynchronizerManager.GetOrCreate(profile); // without a network too: it sends what is played once there is one
            if (!IsInternetReachable || LoginAccessController.SessionExpired && !await TryRenewSession(token))
                return false;
            await ProfileManager.Synchronize(profile, token);
            return synchronizer is not ProfileSynchronizerStub;
        }
        catch (OperationCanceledException) { }
        catch (Exception)
        {
            Log.Warning($"Impossible to synchronize, start anyways {profile}");
        }
        return false;
    }

    /// <summary>After hours of play the token has run out. A child does not wait long for a new one, but the renewal is never cut off: the login may depend on it.</summary>
    async Task<bool> TryRenewSession(CancellationToken token)
    {
        var (renewal, until) = (LoginAccessController.RefreshSession().DefaultIfEmpty().ToTask(CancellationToken.None).WrapResultOrException(), Clock.Time + PatienceWithRenewal);
        await After.Until(() => renewal.IsCompleted || Clock.Time >= until, token);
        return renewal.IsCompleted && (await renewal).IsSuccess;
    }
}
