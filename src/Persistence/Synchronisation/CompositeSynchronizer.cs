/*
 * Fans each call out to the child synchronizers and works out state, fault and activity from them
 * on every read, so nothing here can go stale. Initialize comes first: it readies the children,
 * then hands this object to the triggers, whose requests thus reach all children through
 * Synchronize. Dispose releases both.
 */
namespace Zumlo.Synchronization;

/// <summary>Several synchronizers of one entity as one: they run together, and it stands where the worst of them does.</summary>
public class CompositeSynchronizer<T>(T entity, IEnumerable<ISynchronizer<T>> synchronizers, IEnumerable<ISynchronizationTrigger> triggers)
    : ISynchronizer<T>, IInitializable, IDisposable
{
    readonly List<ISynchronizationTrigger> triggers = [.. triggers];

    public IReadOnlyList<ISynchronizer<T>> Synchronizers { get; } = [.. synchronizers];

    public virtual T Entity { get; } = entity;
    public virtual bool IsSynchronizing => Synchronizers.Any(static child => child.IsSynchronizing);
    public virtual SynchronizationException? Fault => Synchronizers.FirstOrDefault(static child => child.Fault != null)?.Fault;
    public virtual IAsyncEnumerable<SynchronizationState> StateStream => StateChanges.Of(() => State, endsAtOnce: false);

    public virtual SynchronizationState State
    {
        // Needs at least one child, as the first is read unconditionally. Lower enum values are
        // worse: Synchronized (3) beside Faulted (0) gives Faulted.
        get
        {
            // PERF: a stream asks in every frame.
            var worst = Synchronizers[0].State;
            for (var i = 1; i < Synchronizers.Count; i++)
                if (Synchronizers[i].State < worst)
                    worst = Synchronizers[i].State;
            return worst;
        }
    }

    public virtual void Initialize()
    {
        foreach (var child in Synchronizers.OfType<IInitializable>())
            child.Initialize();
        // Triggers come last, so that one firing at once finds the children initialized.
        foreach (var trigger in triggers)
            trigger.Initialize(this);
    }

    public virtual void Dispose()
    {
        foreach (var child in Synchronizers.OfType<IDisposable>())
            child.Dispose();
        foreach (var trigger in triggers)
            trigger.Dispose();
    }

    /// <summary>Each child starts from its own state, whatever is asked for.</summary>
    public virtual async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
    {
        // WhenAll waits for all the tasks even if one fails, then rethrows; State is read only
        // when none threw.
        await Task.WhenAll(Synchronizers.Select(child => child.Synchronize(cancellationToken)));
        return State;
    }
}
