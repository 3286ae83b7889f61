/*
 * Builds a scene of a night picture, the film's view and a flow object, whose Projectionist
 * launches the film when it starts and then moves on to the game.
 */
namespace Zumlo.Family;

/// <summary>The film by itself. The game follows, also when the film has failed.</summary>
static class FilmScene
{
    public static IEnumerable<SceneObject> Build(ZumloFamilyManager manager)
    {
        var view = new VideoScreenView { offersSkipping = true };
        // The step must hold the same view that is built into the scene below, or it would run one
        // that nobody sees.
        var step = new VideoScreenViewController { screen = view };
        return [new("Night", z: 1) { new Sprite("family/video/video-night") }, view.Build(), new("Flow") { step, new Projectionist(manager, step) }];
    }

    sealed class Projectionist(ZumloFamilyManager manager, ScreenController step) : Component
    {
        protected override void OnStarted() => step.Launch(manager).Subscribe(this, _ => manager.GoToGame(), _ => manager.GoToGame());
    }
}
