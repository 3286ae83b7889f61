namespace Quillfen.AccountServices.Analytics;

/// <summary>Tells the analytics which controls of a menu are pressed.</summary>
public sealed class NavigationAnalyticsController(IAnalytics analytics, string sceneName) : Component
{
    public sealed record NavigationElement<T>(string name, T component, string groupName = "") where T : Control;

    public List<NavigationElement<Button>> buttons = [];

    /// <summary>Controls of any other kind: they count when they are let go.</summary>
    public List<NavigationElement<Control>> eventTriggers = [];

    protected override void OnStarted()
    {
        foreach (var (name, button, _) in buttons)
            button.Clicked.Subscribe(this, _ => Tell(name, button));
        foreach (var (name, control, _) in eventTriggers)
            control.PointerUp.Subscribe(this, _ => Tell(name, control));
    }

    void Tell(string name, Control control) =>
        analytics.LogEvent("Navigate Menu", new() { ["element_name"] = control.Owner.Name, ["element_group_name"] = name, ["element_scene_name"] = sceneName });
}

/// <summary>Tells the analytics which language is chosen in a menu.</summary>
public sealed class LocaleSelectionAnalyticsListener(IAnalytics analytics, ILocaleSelectionMenu menu) : Component
{
    protected override void OnStarted() => menu.onLocaleSelected += OnLocaleSelected;
    protected override void OnDestroyed() => menu.onLocaleSelected -= OnLocaleSelected;

    void OnLocaleSelected(string cultureName) => analytics.LogEvent("Select Locale", new() { ["culture_name"] = cultureName });
}
