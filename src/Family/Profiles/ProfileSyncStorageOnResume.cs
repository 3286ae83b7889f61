using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>In a family the quick menu may ask at the same moment who plays.</summary>
public sealed class ProfileSyncStorageOnResume(SpinnerView spinnerView, IProfileSessionManager profileSession, ProfileSyncStorageOnResume.Settings? settings = null)
    : GameReplacement(profileSession, settings, patience: 2)
{
    IDisposable? focusSubscription;

    // By the wall clock: all other times stand still while the game is left.
    WallMoment? sleepTime;

    protected override SpinnerView Spinner => spinnerView;

    /// <summary>Before the game was left for the first time, this is the time since the start.</summary>
    TimeSpan Inactivity => sleepTime?.Elapsed ?? TimeSpan.FromSeconds(Clock.RealTime);

    public override void Initialize() => focusSubscription = World.Current.Application.Focused.Subscribe(OnFocus);

    public override void Dispose()
    {
        base.Dispose();
        focusSubscription?.Dispose();
    }

    public void OnFocus(bool focus)
    {
        if (focus)
            ComeBack(Inactivity);
        else
            sleepTime = WallMoment.Now;
    }

    protected override Task Reload(IProfileSession session, IProfilePlaySession play)
    {
        BeginAnew(session, play).Forget($"beginning the newer game of {session.Profile}");
        return Task.CompletedTask;
    }

    // The menu would go with the scene. If another child takes the seat, there is nothing to reload.
    static async Task BeginAnew(IProfileSession session, IProfilePlaySession play)
    {
        await After.Until(static () => !World.Current.Scenes.All.Any(static scene => scene.Name == FamilyScenes.QuickGameMenu), CancellationToken.None);
        if (session.PlaySession == play)
            SceneTransitioner.Start((_, _) => session.PlaySession == play ? session.Reload() : Task.CompletedTask); // the child may be on the way out
    }
}
