using System.Diagnostics.CodeAnalysis;

namespace Zumlo.Synchronization;

/// <summary>Holds one synchronizer for each entity. Creating one also enters it.</summary>
public interface ISynchronizerManager<T> : IFactory<T, ISynchronizer<T>>
{
    bool TryGet(T entity, [NotNullWhen(true)] out ISynchronizer<T>? synchronizer);
    ISynchronizer<T> Get(T entity);
    IEnumerable<ISynchronizer<T>> Synchronizers { get; }

    /// <summary>Forgets an entity's synchronizer and disposes of it.</summary>
    bool Remove(T entity);
}

public abstract class SynchronizerManager<T> : ISynchronizerManager<T> where T : notnull
{
    protected Dictionary<T, ISynchronizer<T>> map = [];

    public virtual IEnumerable<ISynchronizer<T>> Synchronizers => map.Values;

    public virtual bool TryGet(T entity, [NotNullWhen(true)] out ISynchronizer<T>? synchronizer) => map.TryGetValue(entity, out synchronizer);

    public virtual ISynchronizer<T> Get(T entity) => map[entity];

    public virtual bool Remove(T entity)
    {
        if (!TryGet(entity, out var synchronizer))
            return false;
        map.Remove(entity);
        (synchronizer as IDisposable)?.Dispose();
        return true;
    }

    /// <summary>All are made anew when they are needed.</summary>
    public void Clear()
    {
        foreach (var entity in map.Keys.ToArray())
            Remove(entity);
    }

    public abstract ISynchronizer<T> Create(T argument);
}

public static class ISynchronizerManagerExtensions
{
    public static ISynchronizer<T> GetOrCreate<T>(this ISynchronizerManager<T> manager, T entity) =>
        manager.TryGet(entity, out var synchronizer) ? synchronizer : manager.Create(entity);

    public static bool Contains<T>(this ISynchronizerManager<T> manager, T entity) => manager.TryGet(entity, out _);

    /// <summary>The worst state of all; with nothing to keep in step, all is well.</summary>
    public static SynchronizationState GetState<T>(this ISynchronizerManager<T> manager)
    {
        var worst = SynchronizationState.Synchronized;
        foreach (var synchronizer in manager.Synchronizers)
            if (synchronizer.State < worst)
                worst = synchronizer.State;
        return worst;
    }

    /// <summary>Every change of <see cref="GetState"/> from now on. It ends within a frame of its cancellation.</summary>
    public static IAsyncEnumerable<SynchronizationState> GetStateStream<T>(this ISynchronizerManager<T> manager) =>
        StateChanges.Of(manager.GetState, endsAtOnce: true);
}
