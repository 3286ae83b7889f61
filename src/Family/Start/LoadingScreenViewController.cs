namespace Zumlo.Family;

/// <summary>The first thing that a family sees: the game's name over the train.</summary>
public sealed class LoadingScreenViewController : ScreenController<LoadingScreenView>
{
    public SceneObject Build()
    {
        var view = new LoadingScreenView();
        screen = view;
        return FullScreen(
            Picture("screens/menu/menu-title", 0.62f).Named("Title").At(0, 3.5f),
            Station.Platform(Busy(0.9f).With(view.spinner))
        ).Named("Loading").Fading(view).With(this);
    }

    protected override void Launch(ScreenLaunchData? launchData) { }
}

public sealed class LoadingScreenView : View
{
    public readonly View spinner = new();
}
