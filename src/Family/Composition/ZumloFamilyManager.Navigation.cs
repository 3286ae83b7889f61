using ZumloFamily.Profiles;
using ZumloFamily.Runtime.Profiles;

namespace Zumlo.Family;

// The ways between the game, the parents' area and the hub. Nobody waits for them.
public sealed partial class ZumloFamilyManager
{
    bool parentAccessGranted;
    Task quickMenuLoad = Task.CompletedTask;

    /// <summary>Of the child that plays.</summary>
    public FamilyTurn Turn => field ??= new FamilyTurn(this);

    /// <summary>A parent's account plays as one of its children. Where no account is known, somebody plays without a name.</summary>
    public bool CanPlay => ProfileManager.Current is { Id: not (ProfileAutoStateTransferor.LegacyDefaultId or Profile.DefaultId) }
        || Session.Data is not { IsStubUser: false, userId.Length: > 0, hadAccessToGameLastTimeOnline: true };

    public bool HasCloud => Settings.ProfileSystemInstaller.SynchronizationMode == ZumloFamily.Profiles.ProfileSystemInstaller.SyncMode.Synchronized;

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

        if (!CanPlay)
        {
            Log.Info("Try GoToGameMenu");
            GoToGameMenu();
            return;
        }
        Log.Info($"GoToGameStartProfile profile.Id:{ProfileManager.Current?.Id ?? Profile.DefaultId}");
        parentAccessGranted = false;
        SceneTransitioner.Start(async (token, _) =>
        {
            var (profile, former) = (ProfileManager.Current ?? new Profile(), ProfileSessionManager.GetCurrent()?.Profile);
            await Turn.BeginPlay(profile, token);
            await ProfileSessionManager.Start(profile);
            foreach (var child in ProfileManager.AsEnumerable<IProfile>().Except([profile]))
                if (child.Equals(former) || !Turn.IsInStep(child)) // who may have played on an earlier day without a network
                    Turn.End(child);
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
            Turn.End(playing.Profile);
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
        if (profile != null)
            await Turn.Begin(profile, token);
        return profile;
    }
}
