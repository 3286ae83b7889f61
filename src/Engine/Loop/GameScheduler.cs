using System.Reactive.Concurrency;
using System.Reactive.Disposables;

namespace Quillfen.Engine;

/// <summary>Lets observables delay and throttle on the game's clock, and answer in the frame's step for awaited work.</summary>
public sealed class GameScheduler(MainLoop mainLoop) : LocalScheduler
{
    public override DateTimeOffset Now => DateTimeOffset.UnixEpoch.AddSeconds(Clock.Time);

    public override IDisposable Schedule<TState>(TState state, TimeSpan dueTime, Func<IScheduler, TState, IDisposable> action)
    {
        var cancellation = new CancellationTokenSource();
        var running = new SingleAssignmentDisposable();
        if (mainLoop.IsOwnThread)
            Start(null);
        else
            mainLoop.Post(Start, null);
        return new CompositeDisposable(Disposable.Create(cancellation.Cancel), running);

        void Start(object? _) => WaitAndRun().Forget("scheduled work");

        async Task WaitAndRun()
        {
            await After.Seconds((float)dueTime.TotalSeconds, cancellation.Token);
            running.Disposable = action(this, state);
        }
    }

    /// <summary>Without this, observables would measure their delays with the system's stopwatch.</summary>
    protected override object? GetService(Type serviceType) => null;
}
