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

        game.Tap(launcher.m_OpenBasketButton.Owner);
        Type(launcher.m_InputFirstNumber, "x");
        Type(launcher.m_InputSecondNumber, "7");
        game.Tap(launcher.m_ToggleIsAddition.Owner);
        Choose(launcher.m_DropdownModel, "Number");
        Choose(launcher.m_DropdownGuideMode, "NotGuided");
        game.Tap(launcher.m_OpenBasketButton.Owner);

        Assert.Equal([(5, 3, true, false, BkBasket.GuideMode.FullyGuided), (5, 37, false, true, BkBasket.GuideMode.NotGuided)], opened);
        Assert.DoesNotContain(game.Lines, static line => line.Level == LogLevel.Error);

        void Type(TextField field, string text)
        {
            game.Tap(field.Owner);
            game.World.Input.Type(text);
            game.Step();
        }

        void Choose(Dropdown dropdown, string option)
        {
            game.Tap(dropdown.Owner);
            game.Tap(dropdown.Owner.GetAllBelow<TextMesh>().Find(row => row.Text == option)!.Owner);
        }
    }
}
