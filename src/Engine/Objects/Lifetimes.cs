using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Quillfen.Engine;

/// <summary>Ties flows and subscriptions to the life of a component, so that none goes on for an object that is gone.</summary>
public static class Lifetimes
{
    /// <summary>Starts a flow with the component's life token. Its failure is logged with the object's path.</summary>
    public static void Run(this Component owner, Func<CancellationToken, Task> flow)
    {
        if (owner.IsAlive)
            Start().Forget($"a flow of {owner}");

        async Task Start() => await flow(owner.LifeToken);
    }

    /// <summary>Listens as long as the component lives. A failure ends only the one call.</summary>
    public static IDisposable Subscribe<T>(this IObservable<T> source, Component owner, Action<T> onNext) =>
        source.Subscribe(owner, onNext, e => Log.Fault(e, $"a stream that {owner} listens to"));

    /// <summary>The same for a stream that may fail.</summary>
    public static IDisposable Subscribe<T>(this IObservable<T> source, Component owner, Action<T> onNext, Action<Exception> onError)
    {
        var subscription = new SingleAssignmentDisposable();
        // A component that outlives many streams must not remember each of them.
        var life = owner.LifeToken.Register(subscription.Dispose);
        subscription.Disposable = source.Finally(() => life.Unregister()).Subscribe(news => Hear(onNext, news), failure => Hear(onError, failure));
        return subscription;

        void Hear<TNews>(Action<TNews> listener, TNews news)
        {
            try
            {
                if (owner.IsAlive)
                    listener(news);
            }
            catch (Exception e)
            {
                Log.Fault(e, $"a listener of {owner}");
            }
        }
    }

    /// <summary>Disposes of something when the component is destroyed, or at once if it already is.</summary>
    public static T EndWith<T>(this T disposable, Component owner) where T : IDisposable
    {
        owner.LifeToken.Register(disposable.Dispose);
        return disposable;
    }

    /// <summary>Waits for work that takes no token. The work goes on, but the line after the await never runs once the token is cancelled.</summary>
    public static async Task Within(this Task work, CancellationToken token)
    {
        await work.WaitAsync(token);
        // Work that ends on another thread comes back a frame later, and the owner may have gone in between.
        token.ThrowIfCancellationRequested();
    }

    /// <inheritdoc cref="Within(Task, CancellationToken)"/>
    public static async Task<T> Within<T>(this Task<T> work, CancellationToken token)
    {
        await ((Task)work).Within(token);
        return await work;
    }
}
