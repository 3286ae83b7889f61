using System.Reactive.Concurrency;
using System.Reactive.Disposables;

namespace Quillfen.Engine;

/// <summary>Lets observables delay and throttle on the game's clock. Without it they would answer on other threads.</summary>
public sealed class GameScheduler(MainLoop mainLoop) : LocalScheduler
{
    public override IDisposable Schedule<TState>(TState state, TimeSpan dueTime, Func<IScheduler, TState, IDisposable> action)
    {
        var cancellation = new CancellationTokenSource();
        var running = new SingleAssignmentDisposable();
        var end = Clock.Time + (float)dueTime.TotalSeconds;
        WaitAndRun().Forget("scheduled work");
        return new CompositeDisposable(Disposable.Create(cancellation.Cancel), running);

        async Task WaitAndRun()
        {
            await mainLoop.Until(() => Clock.Time >= end, cancellation.Token);
            running.Disposable = action(this, state);
        }
    }
}
