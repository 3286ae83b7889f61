/*
 * Works a small dialog, NamesView, as a player would: names are typed, added as rows to a
 * scrolling list and removed, and the dialog is closed by Escape. Build lays out the widgets, and
 * OnStarted connects their events to AddRow and Close. A second test looks at the waiting flower
 * after a long time of play.
 */
using Vexo.Glocalization;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A whole small screen in the house style, as every other one is written.</summary>
public sealed class WidgetTests
{
    /// <summary>
    /// Two languages with words of different lengths and scripts, as Misfits must find nothing in
    /// either.
    /// </summary>
    [Theory]
    [InlineData("de-DE")]
    [InlineData("ja-JP")]
    public void A_screen_with_a_list_that_grows_is_worked_by_pointer_and_keys_and_fits(string culture)
    {
        using var screen = new ScreenGame();
        var (game, view) = (screen.Game, new NamesView());
        game.World.Screen.Resize(960, 720);
        screen.Show(view.Build());
        screen.Speak(culture);
        view.SetVisible(true);
        game.Run(0.3);

        // The button is disabled while no name is typed, and a click on it throws instead of being
        // lost.
        Assert.Throws<InvalidOperationException>(() => game.Click("Add"));
        for (var i = 1; i <= 12; i++)
        {
            game.TypeInto("Name", $"Mila {i}");
            game.Click("Add");
        }
        // Index 10 is the eleventh row, "Mila 11", and its one button is the bin. With it gone,
        // the last two names are 10 and 12.
        game.Click(game.World.Scenes.Find<ScrollArea>()!.Content.Owner.Children[10].GetBelow<Button>()!);

        Assert.Equal(["Mila 10", "Mila 12"], game.Texts().Where(static text => text.StartsWith("Mila", StringComparison.Ordinal)).TakeLast(2));
        Assert.Empty(game.Misfits());
        game.Strike(Key.Escape);
        game.Run(0.3);
        Assert.Empty(game.Texts());
    }

    [Fact]
    public void The_flower_of_waiting_turns_by_whole_petals_also_in_a_game_that_is_open_for_days()
    {
        using var screen = new ScreenGame();
        var (flower, angles) = (Busy(), new HashSet<float>());
        screen.Show(flower);

        // Ten days are 864,000 seconds, where a single-precision float advances in steps of
        // 0.0625, more than a frame at 60 a second. The angles must still be exact multiples of
        // 45, with all eight seen within 60 frames.
        screen.Game.World.Step(TimeSpan.FromDays(10).TotalSeconds);
        for (var frame = 0; frame < 60; frame++)
        {
            screen.Game.Step();
            angles.Add(flower.LocalAngles.Z);
        }

        Assert.Equal([-315, -270, -225, -180, -135, -90, -45, 0], angles.Order());
    }

    sealed class NamesView : View
    {
        readonly TextField name = new() { CharacterLimit = 20 };
        readonly Button add = new() { Interactable = false };
        readonly Modal modal = new();
        readonly SceneObject rows = Column().Gap(0.1f);

        /// <summary>
        /// Named gives the parts fixed names, by which the test finds them in any language.
        /// </summary>
        public SceneObject Build() => Overlay(modal,
            Dialog(new LocalizedText("Quillfen.Profiles.Title"), 11,
                Row(
                    Field(name, new LocalizedText("Quillfen.Profiles.NamePlaceholder")).Named("Name").Grow(),
                    Button(add, new LocalizedText("Quillfen.Profiles.CreateButton"), ButtonColour.Green, icon: "plus").Named("Add")),
                List(new(), rows),
                CloseButton(new(Close))
            ).High(9.3f)
        ).Named("Names").Fading(this);

        protected override void OnStarted()
        {
            base.OnStarted();
            name.Changed.Subscribe(this, text => add.Interactable = text != "");
            // Submitting the field goes through the button, so both ways of adding end in AddRow.
            name.Submitted.Subscribe(this, _ => add.Click());
            add.Clicked.Subscribe(this, _ => AddRow());
            modal.Escaped.Subscribe(this, _ => Close());
        }

        void AddRow()
        {
            var row = ListRow(Picture(Art + "avatar-fox", 0.5f), Text(name.Text).Grow());
            // The row needs a variable, as the bin inside it destroys that same row.
            rows.Add(row.Holding(IconButton(new(row.Destroy), "bin", ButtonColour.Red)));
            // Cleared last, because the row above takes its text from this field.
            name.Text = "";
        }

        void Close() => SetVisible(false);
    }
}
