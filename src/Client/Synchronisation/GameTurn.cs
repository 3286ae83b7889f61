using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>
/// A child's turn at the computer: it begins with the game from the cloud, and ends there.
/// School and family differ in whom they ask, and in how they sign in.
/// </summary>
public abstract class GameTurn
{
    /// <summary>Seconds: no child waits long for a slow network.</summary>
    public const float Patience = 3;

    /// <summary>Seconds, after which a cloud that could not answer is asked again.</summary>
    const float Pause = 10;

    Task<Exception?> renewal = Task.FromResult<Exception?>(null);
    double endOfPatience;
    int turns;

    protected abstract IProfileSessionManager Sessions { get; }
    protected abstract bool IsSignInOld { get; }
    protected virtual bool IsNetworkThere => true;

    /// <summary>Null if nobody keeps this child's game.</summary>
    protected abstract ISynchronizer<IProfile>? CloudOf(IProfile profile);

    protected abstract Task Synchronize(IProfile profile);
    protected abstract Task RenewSignIn();

    /// <summary>Before play, or the child would go on from a game that it has outgrown elsewhere. If that comes late, it begins then.</summary>
    /// <returns>Whether the cloud has told of this child's game.</returns>
    public async Task<bool> Begin(IProfile profile, CancellationToken token = default)
    {
        var (turn, until, answer) = (++turns, renewal.IsCompleted ? Clock.Time + Patience : endOfPatience, Ask(profile));
        await After.Until(() => answer.IsCompleted || Clock.Time >= until, token);
        if (answer.IsCompleted && await answer)
            return true;
        if (GameOf(profile) != null)
        {
            Log.Warning($"Impossible to synchronize, start anyways {profile}");
            GoOnFromLateGame(profile, answer, turn).Forget($"the late game of {profile}");
        }
        return false;
    }

    /// <summary>After play: the last save is written when the session has already ended.</summary>
    public void End(IProfile profile) => Ask(profile).Forget($"sending the game of {profile}");

    /// <summary>Renews the sign-in. However many ask, one after the other, they wait a few seconds together, and the renewal goes on by itself.</summary>
    /// <returns>Why it has failed, if that is known by then.</returns>
    public async Task<Exception?> Renew(CancellationToken token)
    {
        var running = Renew();
        await After.Until(() => running.IsCompleted || Clock.Time >= endOfPatience, token);
        return running.IsCompleted ? await running : null;
    }

    // Never cut off: the login may depend on it.
    Task<Exception?> Renew()
    {
        if (renewal.IsCompleted)
            (endOfPatience, renewal) = (Clock.Time + Patience, Try());
        return renewal;

        async Task<Exception?> Try()
        {
            try
            {
                await RenewSignIn();
                return null;
            }
            catch (Exception e)
            {
                return e;
            }
        }
    }

    /// <summary>Never fails, and goes on when nobody waits any more.</summary>
    async Task<bool> Ask(IProfile profile)
    {
        if (GameOf(profile) == null || !IsNetworkThere)
            return false;
        if (IsSignInOld) // an hour of play is enough for that
            await Renew();
        // A request that runs is waited for: a new one would cancel it, and the login may depend on it.
        await After.Until(() => GameOf(profile) is not { IsSynchronizing: true });
        if (IsSignInOld || GameOf(profile) == null) // somebody else may have signed in meanwhile
            return false;
        try
        {
            await Synchronize(profile);
        }
        catch (OperationCanceledException)
        {
            return false;
        }
        catch (Exception e)
        {
            Log.Info($"Not all of {profile} is in step: {e.GetType().Name}"); // it may only lack the name
        }
        return GameOf(profile) is { } game && (game.State == SynchronizationState.Synchronized || game.HasNewerGame());
    }

    /// <summary>The child has hardly begun the old one.</summary>
    async Task GoOnFromLateGame(IProfile profile, Task<bool> answer, int turn)
    {
        while (!await answer)
        {
            await After.Seconds(Pause);
            if (turn != turns || !Sessions.IsPlaying(profile))
                return;
            answer = Ask(profile);
        }
        if (turn == turns && GameOf(profile) is { } game && game.HasNewerGame())
            await game.Trigger<NewerGameOnResume>()!.GoOnFromArrivedGame();
    }

    ProfileStateCloudSynchronizer? GameOf(IProfile profile) => CloudOf(profile)?.Game();
}
