using Zumlo.Family.Analytics;

namespace Zumlo.Family;

/// <summary>The screen with the family tree. Its root carries the <see cref="GameProfileScreenController"/>; nothing is seen until that is launched.</summary>
public static class GameProfileScreen
{
    public const int LongestNickname = 14;

    /// <param name="more">What else lies on the screen, over the tree.</param>
    public static SceneObject Build(params IEnumerable<SceneObject> more)
    {
        var (screen, spinner, accountView) = (new View(), new SpinnerView(), new ZumloAccountManagementView());
        var account = new ZumloAccountManagementViewController(accountView);
        var controller = new GameProfileManagementViewController
        {
            gameProfileListView = new(FamilyTree.Slots()),
            gameProfileCreatorView = new(LongestNickname),
            titleFirstUser = FamilyTree.Sign(new LocalizeText("profiles_title_first")).Hidden(),
            titleReturningUser = FamilyTree.Sign(new LocalizeText("profiles_title")).Hidden(),
            spinner = spinner,
            spinnerSmall = new(),
            accountManagement = account,
        };
        return new("ProfileScreen")
        {
            controller,
            new GameProfileScreenController(controller, account) { screen = screen },
            new GameProfileAnalyticsHandler(controller),
            FullScreen(
            [
                FamilyTree.Landscape(),
                controller.gameProfileListView.Build(),
                controller.titleFirstUser,
                controller.titleReturningUser,
                accountView.Build().With(account),
                .. more,
            ]).Named("FamilyTree").Fading(screen),
            controller.gameProfileCreatorView.Build(),
            Waiting(spinner),
            FullScreen(PlainDialog(2.7f, Busy())).Named("Creating").With(new Modal { Level = ModalLevel.Waiting }).Fading(controller.spinnerSmall),
        };
    }
}
