/*
 * Merges the pause and focus notices of the application into one sleeping flag and tells handlers
 * only when that flag changes. Initialize subscribes to both notices, SetSleeping drops repeats,
 * and Sleep and Resume call the handlers of the matching interface. The handler list starts with
 * those from the container and can grow or shrink through Add and Remove. Dispose ends both
 * subscriptions.
 */
using System.Reactive.Disposables;

namespace Quillfen.Tallyvale;

/// <summary>Bound in the container, it hears when the application is left or returned to.</summary>
public interface IApplicationEventHandler;

public interface IApplicationSleepHandler : IApplicationEventHandler
{
    void OnApplicationSleep();
}

public interface IApplicationResumeHandler : IApplicationEventHandler
{
    void OnApplicationResume(TimeSpan inactivity);
}

public interface IApplicationEventManager
{
    void Add(IApplicationResumeHandler handler);
    void Remove(IApplicationResumeHandler handler);
}

/// <summary>Makes pause and focus into one pair of events: sleep, and resume with the time away.</summary>
public sealed class ApplicationEventManager(World world, IEnumerable<IApplicationEventHandler> handlers) : IApplicationEventManager, IInitializable, IDisposable
{
    readonly List<IApplicationEventHandler> eventHandlers = [.. handlers];
    readonly CompositeDisposable eventSubscriptions = [];
    WallMoment asleepSince;
    bool sleeping;

    public void Initialize()
    {
        eventSubscriptions.Add(Listen(world.Application.Paused, SetSleeping));
        eventSubscriptions.Add(Listen(world.Application.Focused, focused => SetSleeping(!focused)));
    }

    public void Dispose() => eventSubscriptions.Dispose();

    public void Add(IApplicationResumeHandler handler) => eventHandlers.Add(handler);
    public void Remove(IApplicationResumeHandler handler) => eventHandlers.Remove(handler);

    // A subscription ends at its listener's first failure, and the next sleep would go unnoticed.
    static IDisposable Listen(IObservable<bool> notices, Action<bool> hear) => notices.Subscribe(flag =>
    {
        try
        {
            hear(flag);
        }
        catch (Exception e)
        {
            Log.Fault(e, "a handler of sleep or resume");
        }
    });

    void SetSleeping(bool flag)
    {
        // Leaving the game can bring both Paused true and Focused false: the first puts the
        // handlers to sleep and the second ends here. On return, whichever notice comes first
        // resumes.
        if (sleeping == flag)
            return;
        // The flag changes before any handler runs, so a handler that throws does not keep the
        // next opposite notice from being heard.
        sleeping = flag;
        if (sleeping)
            Sleep();
        else
            Resume();
    }

    void Sleep()
    {
        Log.Info("===> sleep");
        asleepSince = WallMoment.Now;
        // The copy lets a handler add or remove handlers during the loop, which would otherwise
        // make the enumeration throw.
        foreach (var handler in eventHandlers.OfType<IApplicationSleepHandler>().ToArray())
            handler.OnApplicationSleep();
    }

    void Resume()
    {
        var inactivity = asleepSince.Elapsed;
        Log.Info($"===> resume {inactivity} of inactivity");
        foreach (var handler in eventHandlers.OfType<IApplicationResumeHandler>().ToArray())
        {
            Log.Info($"===> resuming IApplicationResumeHandler {handler.GetType().Name}");
            handler.OnApplicationResume(inactivity);
        }
    }
}
