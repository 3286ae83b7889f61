namespace Zumlo.Synchronization;

/// <summary>Starts the requests of one synchronizer when something happens. The synchronizer binds it and disposes of it.</summary>
public interface ISynchronizationTrigger : IInitializable, IDisposable
{
    void Initialize(ISynchronizer synchronizer);
}

public interface ISynchronizationTrigger<T> : ISynchronizationTrigger;

public abstract class SynchronizationTrigger : ISynchronizationTrigger
{
    public ISynchronizer? Synchronizer { get; private set; }

    public virtual void Initialize(ISynchronizer synchronizer)
    {
        Synchronizer = synchronizer;
        Initialize();
    }

    /// <summary>The synchronizer is known: time to subscribe.</summary>
    public abstract void Initialize();

    public abstract void Dispose();
}

public abstract class SynchronizationTrigger<T> : SynchronizationTrigger, ISynchronizationTrigger<T>
{
    public new ISynchronizer<T>? Synchronizer => base.Synchronizer as ISynchronizer<T>;
}

public abstract class SynchronizationTrigger<T, TSynchronizer> : SynchronizationTrigger<T> where TSynchronizer : class, ISynchronizer<T>
{
    public new TSynchronizer? Synchronizer => (TSynchronizer?)((SynchronizationTrigger)this).Synchronizer;
}
