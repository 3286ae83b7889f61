using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>The two ends of a student's turn at a shared computer. The triggers work only in between.</summary>
public sealed class GameHandover(Lazy<ISynchronizerManager<IProfile>> synchronizers)
{
    /// <summary>Seconds: no child waits long for a slow network.</summary>
    public const float Patience = 3;

    /// <summary>Before play, or the child would go on from a game that it has outgrown on another computer.</summary>
    public async Task Fetch(IProfile profile)
    {
        var (work, until) = (Synchronize(profile), Clock.Time + Patience);
        work.ForgetSynchronization();
        await After.Until(() => work.IsCompleted || Clock.Time >= until);
    }

    /// <summary>After play: the last save is written when the session has already ended.</summary>
    public void Send(IProfile profile) => Synchronize(profile).ForgetSynchronization();

    // A request that runs is waited for: a new one would cancel it, and the login may depend on it.
    async Task Synchronize(IProfile profile)
    {
        if (Of(profile) is { Game.IsSynchronizing: true })
            await After.Until(() => Of(profile) is not { Game.IsSynchronizing: true });
        if (Of(profile) is { } synchronizer)
            await synchronizer.SynchronizeGame();
    }

    ProfileSynchronizer? Of(IProfile profile) => synchronizers.Value.TryGet(profile, out var found) ? found as ProfileSynchronizer : null;
}
