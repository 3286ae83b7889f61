namespace Zumlo.Family;

/// <summary>The turning planet that opens the hub, for a family that has played often enough.</summary>
public sealed class ZumloFamilyAppsHubButton : Component
{
    const float DegreesPerSecond = 10;

    readonly Button button = new();
    readonly SceneObject planetPivot = Stack().Named("PlanetPivot");

    /// <summary>For the upper right corner of a screen.</summary>
    public SceneObject Build() =>
        Stack(planetPivot.Holding(PictureButton(button, "family/hub/hub-button", 0.86f).Named("Planet"))).Named("AppsHubButton").Align(1, 1).Margin(0.22f).With(this);

    protected override void OnStarted()
    {
        var zumloFamilyManager = World.Scenes.Find<ZumloFamilyManager>();
        button.Clicked.Subscribe(this, _ => zumloFamilyManager?.GoToAppsHubMenu());
        button.Owner.Active = zumloFamilyManager != null && zumloFamilyManager.Session.Data.sessionCount > zumloFamilyManager.Settings.sessionsBeforeShowingAppsHub;
    }

    protected override void OnFrame() => planetPivot.LocalAngles = new(0, 0, (planetPivot.LocalAngles.Z + DegreesPerSecond * Clock.Delta) % 360);
}

/// <summary>Leads to the parents' area.</summary>
public sealed class ZumloFamilySettingsButton(Button button) : Component
{
    protected override void OnStarted()
    {
        var zumloFamilyManager = World.Scenes.Find<ZumloFamilyManager>();
        button.Clicked.Subscribe(this, _ => zumloFamilyManager?.GoToGameMenu());
        button.Owner.Active = zumloFamilyManager != null;
    }
}
