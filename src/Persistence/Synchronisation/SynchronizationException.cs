namespace Zumlo.Synchronization;

/// <summary>A failure that is to be expected: it leaves the synchronizer faulted, and the next request tries to recover.</summary>
public class SynchronizationException(SynchronizationState state, Exception? innerException = null)
    : Exception($"A problem occurred while synchronizing state {state}", innerException), ICloneable
{
    /// <summary>Where the failed step started, and where a recovery resumes.</summary>
    public SynchronizationState State { get; set; } = state;

    public int RecoverAttempts { get; set; }

    public object Clone() => new SynchronizationException(State, InnerException) { RecoverAttempts = RecoverAttempts };
}

/// <summary>The copy in the cloud needs a newer release of the game.</summary>
public sealed class OutdatedClientSynchronizationException(SynchronizationState state) : SynchronizationException(state);

/// <summary>A failure that carries a sign-in server's reason for not renewing a token.</summary>
public interface IGrantRefusal
{
    /// <summary>The sign-in is over for good: asking again is of no use.</summary>
    bool IsInvalidGrant { get; }
}
