using static Zumlo.Family.FamilyLook;

namespace Zumlo.Family;

/// <summary>The maker's apps as islands on a wheel of water, which carries them from the morning into the night.</summary>
static class AppsHubScene
{
    const string Pictures = "family/hub/";

    /// <summary>The middle of the wheel, and how far from it the islands swim.</summary>
    const float Axle = -28.32f, Shore = 25.7f;

    /// <summary>The waves hide the islands' feet, but neither their names nor the buttons.</summary>
    const float Waves = -0.1f, OverWaves = -0.2f, Corners = -0.3f;

    const int Stars = 22;

    static readonly string[] sisters = ["crumblewick", "owl-and-noon", "sailshape", "humblebrook"];

    public static IEnumerable<SceneObject> Build(ZumloFamilyManager manager)
    {
        var carousel = new ScrollArea(Axis.Horizontal) { Snaps = true };
        var (view, settings) = (new ZumloFamilyAppsHubView(manager, carousel), new Button());
        List<AppHubItem> items =
        [
            App(AppInfoUtility.GetBundleId(), Island("tallyvale", Drawing("screens/menu/menu-title", 0, Shore + 5.3f, 0.5f))),
            .. sisters.Select(static name => App($"com.quillfen.{name.Replace("-", "")}", Island(name, Drawing($"{Pictures}logo-{name}", 0, Shore + 5, 1.2f)))),
        ];
        yield return FullScreen(
        [
            Drawing(Pictures + "hub-sky"),
            .. Enumerable.Range(0, Stars).Select(Star),
            Drifting(2, -3.1f, 3.9f, 0.12f),
            Drifting(3, 9.5f, 2.9f, 0.2f),
            Circling(1, 30.2f, 10.5f),
            Circling(3, 28.6f, 19),
            Circling(2, 29.3f, -6.5f),
            Drawing(Pictures + "hub-sea"),
            .. items.Select(static item => item.wheelItem.Owner),
            Drawing(Pictures + "hub-waves").AtDepth(Waves),
            Scroll(carousel, Row().Gap(0)).Named("Carousel"),
            Stack(
                RoundButton(view.goBackButton, "back", ButtonColour.Gold, 1.44f).Named("Back").Align(0, 1),
                RoundButton(settings, "gear", size: 1.44f).Named("Settings").Align(1, 1).With(new ZumloFamilySettingsButton(settings))
            ).Pad(0.14f).AtDepth(Corners),
        ]).Named("AppsHub").With(view, new ZumloFamilyAppsHubController(manager, view, items));

        SceneObject Drifting(int cloud, float x, float y, float speed) =>
            Cloud(cloud, x, y).With(new LinearCloud(carousel) { idleMovementSpeed = speed, scrollVelocityRatio = speed / 2 });

        SceneObject Circling(int cloud, float radius, float angle) => new SceneObject("Orbit", 0, Axle) { LocalAngles = new(0, 0, angle) }
            .With(new RadialCloud(carousel) { offscreenAngle = 28, angularSpeed = 0.4f, scrollVelocityRatio = 0.4f }).Holding(Cloud(cloud, 0, radius));
    }

    static AppHubItem App(string id, RadialCarouselItem island) => new(island) { iOSBundleId = id, androidPackageName = id };

    static RadialCarouselItem Island(string name, SceneObject logo)
    {
        var item = new RadialCarouselItem
        {
            logo = logo.AtDepth(OverWaves),
            playButton = Drawing("ui/ui-play", 0, Shore - 1.4f, 0.62f).AtDepth(OverWaves),
            present = Drawing(Pictures + "island-present", 0, Shore, 1.16f),
            includedText = Title(new LocalizeText("hub_not_installed"), 0.34f).Sized(3.4f, 0.6f).At(2.6f, Shore - 1.45f).AtDepth(OverWaves),
            islandParts = [Drawing($"{Pictures}island-{name}", 0, Shore, 1.16f)],
            logoScaleOverDistanceRatio = 7,
            playButtonScaleOverDistanceRatio = 6,
        };
        new SceneObject(name, 0, Axle).With(item).Holding([.. item.islandParts, item.present, item.logo, item.playButton, item.includedText]);
        return item;
    }

    // Each in a strip of the night of its own, so that they do not crowd.
    static SceneObject Star(int strip) =>
        Drawing(Pictures + "hub-star", 1.5f + (strip + Chance.Between(0, 1)) * 10 / Stars, Chance.Between(0.4f, 4.8f), 0.3f).With(new SmallStar());

    static SceneObject Cloud(int number, float x, float y) => Drawing($"{Pictures}hub-cloud-{number}", x, y, 0.9f).With(new PaleAtNight());

    sealed class PaleAtNight : Component
    {
        const float Dusk = 4;

        protected override void OnLateFrame() => Get<Sprite>()!.Alpha = 1 - Math.Clamp(Owner.Position.X / Dusk, 0, 1) / 2;
    }
}
