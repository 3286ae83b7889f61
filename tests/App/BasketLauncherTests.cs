namespace Quillfen.Tallyvale.Tests;

public sealed class BasketLauncherTests
{
    [Fact]
    public void The_form_hands_on_what_was_chosen_and_an_unreadable_field_keeps_its_number()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        game.Add(new("Main Camera", z: -20) { new Camera() });
        var launcher = game.Add(BasketLauncher.Build()).Get<BasketLauncher>()!;
        var opened = new List<(int, int, bool, bool, BkBasket.GuideMode)>();
        launcher.OnOpenBasket += (first, second, adds, cards, guide) => opened.Add((first, second, adds, cards, guide));
        game.Step();

        game.Click("Open");
        game.TypeInto(launcher.m_InputFirstNumber, "x");
        game.TypeInto(launcher.m_InputSecondNumber, "37");
        game.Click(launcher.m_ToggleIsAddition);
        game.Choose(launcher.m_DropdownModel, "Number");
        game.Choose(launcher.m_DropdownGuideMode, "NotGuided");
        game.Click("Open");

        Assert.Equal([(5, 3, true, false, BkBasket.GuideMode.FullyGuided), (5, 37, false, true, BkBasket.GuideMode.NotGuided)], opened);
        Assert.DoesNotContain(game.Lines, static line => line.Level == LogLevel.Error);
    }
}
