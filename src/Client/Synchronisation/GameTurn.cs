using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;

namespace Zumlo.Synchronization;

/// <summary>A child's turn at the computer: it begins with the game from the cloud, and ends there. School and family differ in whom they ask.</summary>
public abstract class GameTurn
{
    /// <summary>Seconds: no child waits long for a slow network.</summary>
    public const float Patience = 3;

    /// <summary>Seconds, after which a cloud that could not answer is asked again. Each pause is twice as long; after the last one the child has played for too long.</summary>
    const float FirstPause = 2, LastPause = 64;

    /// <summary>How often each child has left, or begun without the cloud. Only the last time still asks for its game.</summary>
    readonly Dictionary<IProfile, int> departures = [];

    int turns;

    protected abstract IProfileSessionManager Sessions { get; }

    /// <summary>Until when a child waits that begins now.</summary>
    protected virtual double EndOfPatience => Clock.Time + Patience;

    /// <summary>Null if nobody keeps this child's game.</summary>
    protected abstract ISynchronizer<IProfile>? CloudOf(IProfile profile);

    /// <returns>False if nobody could be asked.</returns>
    protected abstract Task<bool> Synchronize(IProfile profile);

    /// <summary>Before play, or the child would go on from a game that it has outgrown elsewhere. If that comes late, it begins then.</summary>
    /// <returns>Whether the cloud has told of this child's game.</returns>
    public async Task<bool> Begin(IProfile profile, CancellationToken token = default)
    {
        var (turn, until, answer) = (++turns, EndOfPatience, Ask(profile));
        await After.Until(() => answer.IsCompleted || Clock.Time >= until, token);
        if (answer.IsCompleted && await answer)
            return true;
        Log.Info($"Impossible to synchronize, start anyways {profile}");
        GoOnFromLateGame(profile, answer, turn).Forget($"the late game of {profile}");
        End(profile); // what was played on an earlier day, should nobody save here
        return false;
    }

    public bool IsInStep(IProfile profile) => CloudOf(profile)?.State == SynchronizationState.Synchronized;

    /// <summary>A new request, or a logout, would break that off.</summary>
    public bool IsSending(IProfile profile) => GameOf(profile) is { IsSynchronizing: true };

    /// <summary>After play: the last save is written when the session has already ended.</summary>
    public void End(IProfile profile) => Send(profile).Forget($"sending the game of {profile}");

    /// <summary>A child may sit down at another computer as soon as the network is back.</summary>
    async Task Send(IProfile profile)
    {
        var departure = departures[profile] = departures.GetValueOrDefault(profile) + 1;
        for (var pause = FirstPause; !await Ask(profile); pause = Math.Min(2 * pause, LastPause))
        {
            await After.OnWallClock(TimeSpan.FromSeconds(pause));
            if (departure != departures[profile] || GameOf(profile) is not { } game || IsRefused(game))
                return;
        }
        // Name and face may have missed the network too, and the light beside the teacher's name tells of all three.
        if (CloudOf(profile) is { State: SynchronizationState.Faulted, IsSynchronizing: false } all)
            all.Synchronize().ForgetSynchronization();
    }

    protected virtual bool IsRefused(ProfileStateCloudSynchronizer game) => game.IsRefused;

    /// <summary>Never fails, and goes on when nobody waits any more.</summary>
    async Task<bool> Ask(IProfile profile)
    {
        try
        {
            // A request that runs is waited for: the login may depend on it.
            await After.Until(() => !IsSending(profile));
            return GameOf(profile) != null && await Synchronize(profile)
                && GameOf(profile) is { IsUnfinished: false } game && (game.State == SynchronizationState.Synchronized || game.HasNewerGame());
        }
        catch (OperationCanceledException)
        {
            return false;
        }
        catch (Exception e)
        {
            Log.Failure(e, $"{profile} is not in step: {e.GetType().Name}");
            return false;
        }
    }

    async Task GoOnFromLateGame(IProfile profile, Task<bool> answer, int turn)
    {
        for (var pause = FirstPause; !await answer; pause *= 2)
        {
            await After.Seconds(pause);
            if (pause > LastPause || turn != turns || !Sessions.IsPlaying(profile) || GameOf(profile) == null)
                return;
            answer = Ask(profile);
        }
        if (turn != turns || GameOf(profile) is not { } game)
            return;
        await game.Trigger<GameReplacement>()!.GoOnFrom(() => TakeLateGame(game));
        End(profile); // what was written in that pause of play
    }

    /// <summary>The cloud has told of this child's game when it had already begun.</summary>
    /// <returns>False if the child keeps what it has.</returns>
    protected virtual bool TakeLateGame(ProfileStateCloudSynchronizer game) => game.HasNewerGame() && game.TakeRefusedGame();

    protected ProfileStateCloudSynchronizer? GameOf(IProfile profile) => CloudOf(profile)?.Game();
}
