namespace Quillfen.AccountServices;

public interface IScreenFlowController
{
    Task Play(CancellationToken token);
}

/// <summary>One step of a flow: shows its screen and waits until that is done. It ends with its scene, whatever the caller's token says.</summary>
public abstract class ScreenController(IAnalytics analytics, View screen) : Component, IScreenFlowController
{
    /// <summary>Seconds before the screen is shown.</summary>
    public float delay;

    protected readonly IAnalytics analytics = analytics;
    protected readonly View screen = screen;

    protected bool complete;

    /// <summary>Ends the step unfinished, now and for ever.</summary>
    protected CancellationTokenSource cancellationTokenSource => field ??= CancellationTokenSource.CreateLinkedTokenSource(LifeToken);

    public virtual async Task Play(CancellationToken token)
    {
        analytics.LogEvent("Display LoginAccess Screen", new() { ["screen_name"] = screen.Owner.Name });
        complete = false;
        var own = cancellationTokenSource.Token;
        await After.Seconds(delay, own);
        screen.SetVisible(true);
        await After.Until(() => complete, own);
    }

    public void Complete()
    {
        Log.Info($"{GetType().Name} complete");
        screen.SetVisible(false);
        complete = true;
    }
}

public abstract class ScreenController<T>(IAnalytics analytics, T view) : ScreenController(analytics, view) where T : View
{
    public T Screen => (T)screen;
}
