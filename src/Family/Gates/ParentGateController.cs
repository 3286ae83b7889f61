namespace Zumlo.Family;

public sealed class ParentGateScreenLaunchData(bool showCloseButton) : ScreenLaunchData
{
    public bool ShowCloseButton => showCloseButton;
}

/// <summary>The gate of colours and shapes as a step of a flow. It completes when it is passed; closing it leads to the game.</summary>
public sealed class ParentGateController : ScreenController<ParentGateView>
{
    public static SceneObject Build()
    {
        var view = new ParentGateView();
        return view.Build().With(new ParentGateController { screen = view });
    }

    protected override void Launch(ScreenLaunchData? launchData)
    {
        var data = launchData as ParentGateScreenLaunchData ?? throw new ArgumentException($"The gate needs a {nameof(ParentGateScreenLaunchData)}.", nameof(launchData));
        Detach();
        Screen?.OnInstructionAchieved += OnPassed;
        Screen?.OnClose += OnClosed;
        Screen?.ToggleCloseButton(data.ShowCloseButton);
    }

    protected override void OnDestroyed() => Detach();

    void OnPassed()
    {
        Detach();
        Complete(null);
    }

    void OnClosed() => Manager.GoToGame();

    void Detach()
    {
        Screen?.OnInstructionAchieved -= OnPassed;
        Screen?.OnClose -= OnClosed;
    }
}
