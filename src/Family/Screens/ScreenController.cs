namespace Zumlo.Family;

/// <summary>What a step is told when it is launched.</summary>
public class ScreenLaunchData;

/// <summary>What a step tells when it is done.</summary>
public class ScreenCompletionDefault;

/// <summary>One step of a flow: it shows its screen when it is launched, and tells once that it is done or has failed.</summary>
public abstract class ScreenController : Component
{
    /// <summary>Seconds between the launch and the screen.</summary>
    public float delay;

    public View? screen;

    /// <summary>Shown from the launch on.</summary>
    public View? spinnerView;

    public ZumloFamilyManager Manager { get; private set; } = null!;
    public Session Session => Manager.Session;
    public IAnalytics Analytics => Manager.Analytics;

    protected IObserver<ScreenCompletionDefault>? Observer { get; private set; }

    /// <summary>Nothing happens before a subscription.</summary>
    public IObservable<ScreenCompletionDefault> Launch(ZumloFamilyManager manager, ScreenLaunchData? launchData = null) =>
        Observable.Create<ScreenCompletionDefault>(observer =>
        {
            (Manager, Observer) = (manager, observer);
            spinnerView?.SetVisible(true);
            return Observable.Timer(TimeSpan.FromSeconds(delay), World.Scheduler).Subscribe(this, _ =>
            {
                Log.Info($"{GetType().Name} launched");
                screen?.SetVisible(true);
                Launch(launchData);
            });
        });

    public virtual void Complete(ScreenCompletionDefault? completion = null)
    {
        Log.Info($"{GetType().Name} complete");
        spinnerView?.SetVisible(false);
        spinnerView?.Owner.Active = false;
        screen?.SetVisible(false);
        // Whoever hears of it may launch this step again, with another observer.
        var observer = Observer;
        observer?.OnNext(completion ?? new());
        observer?.OnCompleted();
    }

    public virtual void Error(Exception exception)
    {
        Log.Write(new(LogLevel.Error, $"{GetType().Name} failed", exception));
        Observer?.OnError(exception);
    }

    protected abstract void Launch(ScreenLaunchData? launchData);
}

public abstract class ScreenController<T> : ScreenController where T : View
{
    public T? Screen => screen as T;
}
