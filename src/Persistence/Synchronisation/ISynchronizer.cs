using System.Reactive.Disposables;
using Zumlo.CloudStorage.Models;

namespace Zumlo.Synchronization;

/// <summary>In order from worst to best: several synchronizers together stand where the worst of them does.</summary>
public enum SynchronizationState { Faulted = 0, None = 1, NonSynchronized = 2, Synchronized = 3 }

/// <summary>Keeps something in step with its copy elsewhere.</summary>
public interface ISynchronizer
{
    bool IsSynchronizing { get; }
    SynchronizationState State { get; }

    /// <summary>Why the last request failed. It stays until one ends synchronized.</summary>
    SynchronizationException? Fault { get; }

    /// <summary>Every change of the state from now on, looked for once a frame. A cancelled reader leaves after the next change.</summary>
    IAsyncEnumerable<SynchronizationState> StateStream { get; }

    /// <summary>One request; it cancels the one that still runs.</summary>
    Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken);
}

public interface ISynchronizer<out T> : ISynchronizer
{
    T Entity { get; }
}

public static class SynchronizerExtensions
{
    /// <summary>A request from wherever the synchronizer stands now.</summary>
    public static Task<SynchronizationState> Synchronize(this ISynchronizer synchronizer, CancellationToken token = default) =>
        synchronizer.Synchronize(synchronizer.State, token);

    /// <summary>
    /// A synchronizer that recovers from another fault renews a refused token only at its next request.
    /// That follows at once here, or "try again" would fail although the network is back.
    /// </summary>
    public static async Task<SynchronizationState> SynchronizeWithRenewal(this ISynchronizer synchronizer, CancellationToken token = default)
    {
        var recovers = synchronizer.Fault != null && !LacksToken();
        var state = await synchronizer.Synchronize(token);
        return recovers && LacksToken() ? await synchronizer.Synchronize(token) : state;

        bool LacksToken() => synchronizer.Fault?.InnerException is CloudStorageBackendException { StatusCode: 401 };
    }

    /// <summary>
    /// The program ends only when the last version has been sent. A request that is on its way then may hold an older one;
    /// it may also be that of a child who has just stopped playing.
    /// </summary>
    public static IDisposable SynchronizeAtEnd(this ISynchronizer synchronizer, Func<bool> isPlaying)
    {
        var subscription = new SingleAssignmentDisposable();
        subscription.Disposable = World.Current.Application.Ending.Subscribe(lastWork =>
        {
            if (synchronizer.IsSynchronizing || isPlaying())
                lastWork.Add(SendLast());
        });
        return subscription;

        async Task SendLast()
        {
            await After.Until(() => !synchronizer.IsSynchronizing);
            if (!subscription.IsDisposed) // else the sign-in has failed meanwhile, and the child is not here any more
                await synchronizer.Synchronize();
        }
    }

    public static void DebugMessage(this ISynchronizer synchronizer, int requestToken, string method, string message, Colour color) =>
        Log.Info($"<color=#{color.ToHex()}>[{requestToken}] {synchronizer}.{method}: {message}</color>");
}
