using System.Reactive.Threading.Tasks;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;
using ZumloFamily.Runtime.Profiles;

namespace Zumlo.Family;

// The ways between the game, the parents' area and the hub. Nobody waits for them.
public sealed partial class ZumloFamilyManager
{
    /// <summary>Seconds that a way into the game waits for silent servers.</summary>
    internal const float Patience = 3;

    bool parentAccessGranted;
    Task quickMenuLoad = Task.CompletedTask;
    Task<Exception?> renewal = Task.FromResult<Exception?>(null);
    double endOfPatience;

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
                SendLastGame(former);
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
        SceneTransitioner.Start(async (_, _) =>
        {
            if (ProfileSessionManager.GetCurrent() is not { } playing)
            {
                await World.Scenes.Load(FamilyScenes.GameMenu);
                return;
            }
            await ProfileSessionManager.Quit(ProfileManager.Current ?? playing.Profile);
            SendLastGame(playing.Profile);
        });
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

    /// <summary>Renews the parent's session. However many ask, one after the other, they wait a few seconds together, and the renewal goes on by itself.</summary>
    /// <returns>Why it has failed, if that is known by then.</returns>
    public async Task<Exception?> RenewSession(CancellationToken token)
    {
        var running = Renew();
        await After.Until(() => running.IsCompleted || Clock.Time >= endOfPatience, token);
        return running.IsCompleted ? await running : null;
    }

    // Never cut off: the login may depend on it.
    Task<Exception?> Renew()
    {
        if (renewal.IsCompleted)
            (endOfPatience, renewal) = (Clock.Time + Patience, Ask());
        return renewal;

        async Task<Exception?> Ask() => (await LoginAccessController.RefreshSession().DefaultIfEmpty().ToTask().WrapResultOrException()).Exception;
    }

    /// <returns>Whether the cloud has told of this child's game just now.</returns>
    async Task<bool> TrySynchronize(IProfile? profile, CancellationToken token)
    {
        if (profile == null || !LoginAccessController.LoggedIn)
            return false;
        var (until, work) = (renewal.IsCompleted ? Clock.Time + Patience : endOfPatience, Synchronize(profile));
        await After.Until(() => work.IsCompleted || Clock.Time >= until, token);
        return work.IsCompleted && await work;
    }

    /// <summary>Never fails, and goes on when nobody waits any more.</summary>
    async Task<bool> Synchronize(IProfile profile)
    {
        try
        {
            var synchronizer = ProfileSynchronizerManager.GetOrCreate(profile); // without a network too: it sends what is played once there is one
            if (!IsInternetReachable)
                return false;
            if (LoginAccessController.SessionExpired) // an hour of play is enough for that
            {
                await Renew();
                if (LoginAccessController.SessionExpired || !ProfileManager.Contains(profile)) // another family may have signed in meanwhile
                    return false;
            }
            await ProfileManager.Synchronize(profile, CancellationToken.None);
            return synchronizer is not ProfileSynchronizerStub;
        }
        catch (OperationCanceledException) { }
        catch (Exception)
        {
            Log.Warning($"Impossible to synchronize, start anyways {profile}");
        }
        return false;
    }

    // The last save comes at the end of a session, when an older one may still be on its way.
    void SendLastGame(IProfile former) => TrySynchronize(ProfileManager.Get(former.Id), CancellationToken.None).Forget($"sending the game of {former}");
}
