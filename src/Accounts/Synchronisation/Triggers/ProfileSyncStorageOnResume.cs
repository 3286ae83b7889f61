using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>When a child comes back to a running game, looks whether it has played on elsewhere meanwhile, and then goes on from there.</summary>
public sealed class ProfileSyncStorageOnResume(
    IApplicationEventManager applicationEventManager,
    Lazy<SpinnerView> spinnerView,
    IProfileSessionManager profileSession,
    ProfileSyncStorageOnResume.Settings? settings = null) : SynchronizationTrigger<IProfile>, IApplicationResumeHandler
{
    public sealed class Settings
    {
        /// <summary>Seconds.</summary>
        public int inactivityTimeBeforeTrigger = 5;
    }

    /// <summary>Seconds: no child waits long for a slow network, and the spinner never just flashes.</summary>
    const float LongestStep = 5, ShortestWait = 1;

    readonly Settings settings = settings ?? new();
    readonly CancellationTokenSource cancellationTokenSource = new();

    public bool IsSolvableConflict => Synchronizer!.HasNewerGame();

    SpinnerView Spinner => spinnerView.Value;

    public override void Initialize() => applicationEventManager.Add(this);

    public override void Dispose()
    {
        cancellationTokenSource.Cancel();
        applicationEventManager.Remove(this);
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (profileSession.IsPlaying(Synchronizer!.Entity) && inactivity.TotalSeconds > settings.inactivityTimeBeforeTrigger)
            CheckConflicts().Forget("the look for a newer game");
    }

    public async Task CheckConflicts()
    {
        var (began, synchronizer) = (Clock.RealTime, Synchronizer!);
        var session = profileSession.GetOrCreate(synchronizer.Entity);
        using var limit = TimeLimit.OnGameTime(LongestStep, cancellationTokenSource.Token);
        Spinner.SetVisible(true, this);
        try
        {
            await After.Until(() => Spinner.Sources is [var first, ..] && first == this, limit.Token);
            if (!synchronizer.IsSynchronizing && !IsSolvableConflict)
                await LookAtCloud(synchronizer, limit.Token);
            await After.Until(() => !synchronizer.IsSynchronizing, limit.Token);
            if (IsSolvableConflict && session.IsPlaying())
                await Resolve(session, synchronizer);
        }
        catch (OperationCanceledException)
        {
            Log.Info($"{nameof(ProfileSyncStorageOnResume)} CheckConflicts cancelled");
        }
        finally
        {
            await After.Until(() => Clock.RealTime - began >= ShortestWait);
            if (Spinner.IsAlive)
                Spinner.SetVisible(false, this);
        }
    }

    /// <summary>The check goes on after a failure, and after another request has taken this one's place: that may find the newer game.</summary>
    static async Task LookAtCloud(ISynchronizer synchronizer, CancellationToken token)
    {
        try
        {
            await synchronizer.Synchronize(token);
        }
        catch (OperationCanceledException)
        {
            token.ThrowIfCancellationRequested();
        }
        catch (Exception e)
        {
            LogUnexpected(e);
        }
    }

    static void LogUnexpected(Exception failure) => Log.Write(new(LogLevel.Error, $"Unexpected exception: {failure.Message}", failure));

    async Task Resolve(IProfileSession session, ISynchronizer synchronizer)
    {
        using var limit = TimeLimit.OnGameTime(LongestStep, cancellationTokenSource.Token);
        session.PlaySession!.Pause();
        try
        {
            if (!await synchronizer.TakeNewerGame(limit.Token))
                return;
            Log.Info($"===> {nameof(ProfileSyncStorageOnResume)} for {synchronizer.GetType().Name}: restoring a newer version, reload session");
            Spinner.SetVisible(false, this);
            await session.Reload();
        }
        catch (Exception e)
        {
            LogUnexpected(e);
        }
        finally
        {
            if (!cancellationTokenSource.IsCancellationRequested) // else the child has left this device
                session.PlaySession?.Resume();
        }
    }
}
