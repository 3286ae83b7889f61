using static Zumlo.Synchronization.SynchronizationState;

namespace Zumlo.Synchronization;

/// <summary>What all requests have in common: the newer cancels the older, and an expected failure becomes the fault.</summary>
public abstract class SynchronizerBase(IEnumerable<ISynchronizationTrigger>? triggers, SynchronizerBase.DebugSettings debugSettings)
    : ISynchronizer, IInitializable, IDisposable
{
    public record struct DebugSettings(bool enabled, Colour color);

    readonly List<ISynchronizationTrigger> synchronizationTriggers = [.. triggers ?? []];
    bool isDisposed;

    /// <summary>How many requests have ended. The debug lines begin with it.</summary>
    int requestTokenCounter;

    public virtual SynchronizationState State { get; protected set; } = None;
    public virtual SynchronizationException? Fault { get; protected set; }
    public virtual IAsyncEnumerable<SynchronizationState> StateStream => StateChanges.Of(() => State, endsAtOnce: false);
    public virtual bool IsSynchronizing => RequestCancellationSource != null;

    /// <summary>The last request is still running, or was broken off. That leaves the state as it was.</summary>
    public bool IsUnfinished { get; private set; }

    protected CancellationTokenSource? RequestCancellationSource { get; private set; }

    /// <summary>The state from which the failed step is tried again. Never Faulted: a recovery would recover itself for ever.</summary>
    protected SynchronizationState StateBeforeFault => Fault is { State: not Faulted } fault ? fault.State : None;

    public override string ToString() => GetType().Name;

    public T? Trigger<T>() where T : class => synchronizationTriggers.OfType<T>().FirstOrDefault();

    public virtual void Initialize()
    {
        foreach (var trigger in synchronizationTriggers)
            trigger.Initialize(this);
        DebugMessage(nameof(Initialize), "Synchronizer Initialized.");
    }

    public virtual async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
    {
        var source = StartRequest(cancellationToken);
        IsUnfinished = true;
        DebugMessage(nameof(Synchronize), $"Start Synchronization From State: {fromState}");
        if (fromState == Faulted)
            Fault?.RecoverAttempts += 1;
        try
        {
            State = await SynchronizeState(fromState, source.Token);
            if (State == Synchronized)
                Fault = null;
            DebugMessage(nameof(Synchronize), $"Completed with state: {State}");
        }
        catch (SynchronizationException e)
        {
            if (fromState == Faulted && Fault != null)
                e.RecoverAttempts = Fault.RecoverAttempts;
            (Fault, State) = (e, Faulted);
            DebugMessage(nameof(Synchronize), $"Faulted From State: {e.State}, Type: {e.GetType().Name}, Inner: {e.InnerException?.Message}");
        }
        catch (Exception e)
        {
            DebugMessage(nameof(Synchronize), e is OperationCanceledException ? "Cancelled" : $"Unexpected exception: {e.Message}");
            throw;
        }
        finally
        {
            DisposeRequest(source);
        }
        IsUnfinished = false;
        return State;
    }

    public virtual void Dispose()
    {
        isDisposed = true;
        if (RequestCancellationSource is { IsCancellationRequested: false } running)
        {
            running.Cancel();
            running.Dispose();
        }
        foreach (var trigger in synchronizationTriggers)
            trigger.Dispose();
    }

    /// <summary>The one step that differs between synchronizers. A <see cref="SynchronizationException"/> becomes the fault.</summary>
    protected abstract Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken);

    protected CancellationTokenSource StartRequest(CancellationToken cancellationToken)
    {
        if (isDisposed)
            throw new InvalidOperationException("Synchronizing after dispose");
        // Whoever waited for the older request may hear of its end at once, and start yet another.
        while (RequestCancellationSource is { IsCancellationRequested: false } older)
        {
            DebugMessage(nameof(Synchronize), "Cancelling previous synchronize request");
            older.Cancel();
        }
        return RequestCancellationSource = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken);
    }

    protected void DisposeRequest(CancellationTokenSource source)
    {
        requestTokenCounter++;
        source.Dispose();
        if (RequestCancellationSource == source)
            RequestCancellationSource = null;
    }

    protected virtual void DebugMessage(string method, string message)
    {
        if (debugSettings.enabled)
            this.DebugMessage(requestTokenCounter, method, message, debugSettings.color);
    }
}

public abstract class SynchronizerBase<T>(T entity, IEnumerable<ISynchronizationTrigger>? triggers, SynchronizerBase.DebugSettings debugSettings)
    : SynchronizerBase(triggers, debugSettings), ISynchronizer<T>
{
    public virtual T Entity { get; } = entity;
}
