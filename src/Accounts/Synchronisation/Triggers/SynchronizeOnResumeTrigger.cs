using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Synchronises when the game is returned to after a long absence.</summary>
public sealed class SynchronizeOnResumeTrigger(IApplicationEventManager applicationEventManager, SynchronizeOnResumeTrigger.Settings? settings = null)
    : SynchronizationTrigger, IApplicationResumeHandler
{
    public sealed class Settings
    {
        /// <summary>Seconds.</summary>
        public int intervalThreshold = 120;
    }

    readonly Settings settings = settings ?? new();

    public override void Initialize() => applicationEventManager.Add(this);
    public override void Dispose() => applicationEventManager.Remove(this);

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (Synchronizer is not { IsSynchronizing: false } idle || inactivity.TotalSeconds <= settings.intervalThreshold)
            return;
        Log.Info($"{nameof(SynchronizeOnResumeTrigger)} sync {idle.GetType()} after sleep time {inactivity.TotalSeconds}s > {settings.intervalThreshold}s");
        idle.Synchronize().ForgetSynchronization();
    }
}
