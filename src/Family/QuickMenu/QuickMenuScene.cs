/*
 * Builds the scene for the quick choice of a child. Build makes the views, buttons and controllers
 * first and lays them out afterwards, because the controllers and the scene tree must hold the
 * same objects. The controllers go into the "Flow" object, where the menu controller launches the
 * profile step and listens to the back button.
 */
using Autofac;
using Zumlo.Family.Analytics;

namespace Zumlo.Family;

/// <summary>One bough of the family tree, with all the children's homes, over the shaded game. It has no camera: the game's shows it.</summary>
static class QuickMenuScene
{
    const int Homes = 6;
    const float Apart = 2.86f, Bough = 2.12f;

    public static SceneDefinition Definition { get; } = new(FamilyScenes.QuickGameMenu, static scope => Build(scope.Resolve<ZumloFamilyManager>())) { StandsAlone = false };

    static IEnumerable<SceneObject> Build(ZumloFamilyManager manager)
    {
        var (screen, back, modal, sign) = (new View(), new Button(), new Modal(), FamilyTree.Sign(new LocalizeText("quick_title")));
        var (spinner, accountView) = (new View(), new ZumloAccountManagementView());
        // The six slots are centred: the first lies at (0 - 2.5) × 2.86 = -7.15, the last at 7.15.
        var homes = new GameProfileManagementViewController
        {
            gameProfileListView = new([.. Enumerable.Range(0, Homes).Select(static i => Stack().Named($"Slot {i + 1}").At((i - (Homes - 1) / 2f) * Apart, 0))]),
            gameProfileCreatorView = new(GameProfileScreen.LongestNickname),
            titleFirstUser = sign,
            titleReturningUser = sign,
            spinner = spinner,
            spinnerSmall = spinner,
            // No gate stands before this screen: it makes no new child, and shows no account.
            offlineMode = true,
        };
        var step = new GameProfileScreenController(homes, new(accountView)) { screen = screen };
        // Escape clicks the back button, so both take the same way out.
        modal.Escaped.Subscribe(_ => back.Click());
        return
        [
            Overlay(modal,
                new SceneObject("Bough", 0, Bough) { new Sprite(FamilyTree.Pictures + "quick-branch") },
                Stack(homes.gameProfileListView.Build()).At(0, Bough - 0.2f).With(new FitsWidth(Homes * Apart + 0.6f)),
                sign,
                Busy().With(spinner),
                Button(back, new LocalizeText("quick_back"), ButtonColour.Green).Named("Back").AtLeast(4.7f).At(0, -3.05f)
            ).Named("QuickMenu").Fading(screen),
            homes.gameProfileCreatorView.Build(),
            new("Flow") { homes, step, new GameProfileAnalyticsHandler(homes), new ZumloFamilyQuickGameMenuController(manager, step, back) },
        ];
    }

    sealed class FitsWidth(float width) : Component
    {
        /// <summary>
        /// Shrinks the row where the screen is narrower than 6 × 2.86 + 0.6 = 17.76 and never
        /// enlarges it: a width of 13.32 gives 0.75. Worked out each frame, it follows a change of
        /// the screen's shape.
        /// </summary>
        protected override void OnFrame() => Owner.LocalScale = new(new Vector2(Math.Min(1, Canvas.ScreenHeight * World.Screen.Shape / width)), 1);
    }
}
