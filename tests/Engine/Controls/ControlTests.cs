using System.Text;
using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine.Tests;

/// <summary>A form of bare controls, one below the other, worked with mouse, finger and keyboard.</summary>
public sealed class ControlTests : IDisposable
{
    static readonly Vector3 beside = new(6, 4, 0);

    readonly HeadlessGame game = new();
    readonly ControlGroup group = new();
    readonly Button button = new() { Face = new(), Pictures = new("normal", Pressed: "pressed", Disabled: "disabled") };
    readonly Toggle toggle = new();
    readonly TextField field = new() { Label = new() };
    readonly TextMesh caption = new();
    readonly Dropdown dropdown;
    readonly List<string> told = [];

    public ControlTests()
    {
        var list = new DropdownList(static (_, window) => Stack(window), static (row, text) => Stack().High(1).With(row, new Hitbox(), new Label(text))) { MostRows = 3 };
        dropdown = new() { Label = caption, List = list, Options = ["a", "b", "c", "d", "e"] };
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Add(new("Form")
        {
            group,
            Stack(list.Owner).With(dropdown, new Hitbox()).Sized(4, 1).At(0, 4),
            new SceneObject("Button", y: 2) { button, new BoxCollider(4, 1) },
            new SceneObject("Toggle") { toggle, new BoxCollider(4, 1) },
            new SceneObject("Field", y: -2) { field, new BoxCollider(4, 1), Stack().With(field.Label!).Wide(3) },
        });
        button.Clicked.Subscribe(_ => told.Add("click"));
        toggle.Changed.Subscribe(isOn => told.Add($"toggle {isOn}"));
        dropdown.Changed.Subscribe(value => told.Add($"choice {value}"));
        field.EditEnded.Subscribe(text => told.Add($"ended {text}"));
        field.Submitted.Subscribe(text => told.Add($"submitted {text}"));
        game.Step();
    }

    public void Dispose() => game.Dispose();

    Input Input => game.World.Input;

    [Fact]
    public void A_button_clicks_when_it_is_let_go_where_it_was_pressed()
    {
        game.Drag(button.Owner.Position, beside);
        game.Drag(beside, button.Owner.Position);
        game.Press(button.Owner.Position);
        Assert.Equal("pressed", button.Face!.Picture);
        Assert.Empty(told);
        game.Release();

        var place = Camera.Main.WorldToScreen(button.Owner.Position);
        Input.MoveMouse(default);
        foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
        {
            Input.ReportTouch(7, phase, place);
            game.Step();
        }
        Assert.Equal(["click", "click"], told);
        Assert.Equal("normal", button.Face.Picture);
    }

    [Theory]
    [InlineData("switched off")]
    [InlineData("group")]
    [InlineData("hidden")]
    [InlineData("covered")]
    [InlineData("paused")]
    public void A_press_that_is_disturbed_is_no_click(string how)
    {
        game.Press(button.Owner.Position);
        button.Interactable = how != "switched off";
        group.Interactable = how != "group";
        button.Owner.Active = how != "hidden";
        if (how == "covered")
            game.Add(new("Backdrop", z: -2) { new BoxCollider(20, 20) });
        game.World.SetPaused(how == "paused");
        game.World.SetPaused(false);
        game.Release();
        if (how != "paused")
            game.Strike(Key.Enter);

        Assert.Empty(told);
        Assert.Equal(how is "switched off" or "group", button.Face!.Picture == "disabled");
    }

    [Fact]
    public void Of_a_group_of_toggles_one_stays_on()
    {
        var other = new Toggle { IsOn = true, Group = toggle.Group = new() };

        game.Tap(toggle.Owner);
        game.Tap(toggle.Owner);
        Assert.Equal((true, false), (toggle.IsOn, other.IsOn));
        other.IsOn = true;

        Assert.Equal(["toggle True", "toggle False"], told);
    }

    [Fact]
    public void The_keyboard_alone_works_the_form_from_top_to_bottom()
    {
        button.Interactable = false;

        Type("Tab|Down|Space|Down|Down|Enter|Tab|Space|Tab|'hi|Enter|Shift+Tab|'ho|Tab");

        Assert.Equal(["choice 1", "choice 3", "toggle True", "ended hi", "submitted hi", "ended ho"], told);
        Assert.True(dropdown.IsFocused);
    }

    [Theory]
    [InlineData("'abc|Backspace|Backspace|'x", "ax")]
    [InlineData("'abc|Home|Backspace|Delete|Right|'x|End|Delete", "bxc")]
    [InlineData("'abcd|Shift+Left|Shift+Left|'x", "abx")]
    [InlineData("'abcd|Shift+Home|Right|'x", "abcdx")]
    [InlineData("'ab|Control+A|Control+X|Control+V|Control+V", "abab")]
    [InlineData("'a😀e\u0301|Backspace|Left|'x|Delete", "ax")]
    [InlineData("'a\tb\n", "ab")]
    [InlineData("'abc|Escape|'d", "")]
    public void A_field_edits_in_the_order_of_the_keys_also_within_one_frame(string keys, string text)
    {
        game.Tap(field.Owner);

        Type(keys);

        Assert.Equal(text, field.Text);
    }

    [Fact]
    public void A_field_takes_only_what_it_accepts_and_has_room_for_and_only_while_it_is_edited()
    {
        (field.CharacterLimit, field.Accepts) = (4, Rune.IsDigit);
        var changes = new List<string>();
        field.Changed.Subscribe(changes.Add);

        Type("'9");
        game.Tap(field.Owner);
        Type("'1a2|Home|'345|'6|Control+A|'x");
        game.Tap(beside);
        Type("Backspace");

        Assert.Equal(["12", "3412"], changes);
        Assert.Equal(["ended 3412"], told);
    }

    [Fact]
    public void A_long_text_moves_along_with_the_caret_and_a_click_puts_the_caret_between_what_is_seen()
    {
        field.Focus();
        Type("'The quick brown fox jumps over the lazy dog");
        var seen = field.Label!.Shown;
        Assert.EndsWith("lazy dog", seen);
        Assert.InRange(field.Label.WidthOf(seen), 2.5f, 3);
        Assert.Equal(field.Label.WidthOf(seen) - 1.5f, field.Label.CaretPlace.X);

        game.Tap(field.Owner.Position + new Vector3(field.Label.CaretPlace.X - field.Label.WidthOf("dog"), 0, 0));
        Type("'hot|Home");

        Assert.EndsWith("lazy hotdog", field.Text);
        Assert.StartsWith("The quick", field.Label.Shown);

        game.Tap(beside);
        field.Text = "A long text that was put there is read from its beginning";
        game.Step();
        Assert.StartsWith("A long", field.Label.Shown);
    }

    [Fact]
    public void A_name_that_is_read_from_the_right_is_also_written_there()
    {
        game.TypeInto(field, "דנה");
        Assert.Equal(-1.5f, field.Label!.CaretPlace.X, 0.001f);

        game.Tap(field.Owner.Position + new Vector3(field.Label.WidthOf("נה") - 1.5f, 0, 0));
        Type("'י");

        Assert.Equal("דינה", field.Text);
    }

    [Fact]
    public void A_click_leaves_letters_together_that_are_drawn_as_one()
    {
        Assert.SkipWhen(SkiaSharp.SKFontManager.Default.MatchCharacter(0x644) == null, "This computer has no font for it.");
        game.TypeInto(field, "لاب");
        var (name, letter) = (field.Label!.WidthOf("لاب"), field.Label.WidthOf("لا"));

        game.Tap(field.Owner.Position + new Vector3(name - 0.9f * letter - 1.5f, 0, 0));
        Type("'1");

        Assert.Equal("لا1ب", field.Text);
    }

    [Fact]
    public void What_is_composed_counts_at_once_and_makes_way_for_what_is_final()
    {
        game.TypeInto(field, "a");
        Input.Compose("さ");
        game.Step();
        field.MoveCaretToEnd();
        Input.Compose("さく");
        Type("Backspace|Enter|Tab");
        Assert.Equal(("aさく", "aさく", true), (field.Text, field.Label!.Shown, field.IsFocused));
        Type("'桜");
        Assert.Equal(("a桜", "a桜"), (field.Text, field.Label.Shown));
        Assert.Empty(told);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_is_still_composed_stays_when_somebody_taps_elsewhere_or_leaves_the_window(bool leaves)
    {
        field.CharacterLimit = 3;
        game.TypeInto(field, "김민");
        Input.Compose("수수");
        game.Step();
        if (leaves)
            game.World.SetPaused(true);
        else
            game.Tap(beside);
        Assert.Equal(("김민수", true), (field.Text, Input.MustEndComposing));
        Assert.Equal(leaves ? [] : ["ended 김민수"], told);

        game.World.SetPaused(false);
        field.Focus();
        field.MoveCaretToEnd();
        field.CharacterLimit = 0;
        Type("'수수"); // some input methods type what they were to forget
        Assert.Equal("김민수", field.Text);
        Type("'수수");
        Assert.Equal("김민수수수", field.Text);
    }

    [Theory]
    [InlineData("연")]
    [InlineData("ㄴ")] // a code that is typed in the wrong mode
    public void A_digit_comes_behind_the_korean_letters_that_it_ends(string letters)
    {
        game.TypeInto(field, "서");
        Input.Compose(letters);
        Type($"'1|'2|'{letters}");
        Assert.Equal($"서{letters}12", field.Text);
    }

    [Fact]
    public void What_was_composed_for_nobody_is_forgotten_at_the_next_tap()
    {
        Input.Compose("2580");
        game.Tap(beside);
        Assert.True(Input.MustEndComposing);

        field.Focus();
        Input.Compose("2580");
        Type("'2580|'1");
        Assert.Equal("25801", field.Text); // composed anew, and final
    }

    [Fact]
    public void What_code_has_replaced_is_no_longer_composed()
    {
        field.Focus();
        Input.Compose("1980");
        game.Step();
        field.Text = "";
        Assert.True(Input.MustEndComposing);
    }

    [Fact]
    public void A_finger_that_rests_on_the_field_leaves_alone_what_is_composed()
    {
        game.Press(field.Owner.Position);
        foreach (var syllable in (string[])["ㅅ", "서", "성"])
        {
            Input.Compose(syllable);
            game.Step();
        }
        Assert.Equal("성", field.Text);
    }

    [Fact]
    public void A_letter_is_typed_again_after_the_input_method_was_switched_off()
    {
        field.Focus();
        Input.Compose("a");
        game.Step();
        game.Tap(field.Owner.Position);
        Type("End|A|'a");
        Assert.Equal("aa", field.Text);
    }

    [Fact]
    public void A_read_only_field_takes_its_text_from_code_alone()
    {
        (field.IsReadOnly, field.Text) = (true, "12");
        game.TypeInto(field, "3");
        field.Focus();
        Type("Backspace");
        Assert.Equal("12", field.Label!.Shown);
    }

    [Fact]
    public void A_field_of_several_lines_wraps_and_shows_those_around_the_caret()
    {
        var letter = AddLetter(height: 1.3f);
        game.TypeInto(letter, "one two three four five six");
        Assert.Equal("four five \nsix", letter.Label!.Shown);
        game.Tap(new Vector3(3.95f, 0.3f, 0));
        Type("'x|Control+Home");
        Assert.Equal(("one two three xfour five six", "one two \nthree "), (letter.Text, letter.Label.Shown));
    }

    [Theory]
    [InlineData("'one|Enter|'two", "one\ntwo", "one\ntwo")]
    [InlineData("'one|Enter|Enter|'two|Enter", "one\n\ntwo\n", "one\n\ntwo\n")]
    [InlineData("Enter|'one two three", "\none two three", "\none two \nthree")]
    [InlineData("'one|Enter|Backspace|'two", "onetwo", "onetwo")]
    [InlineData("'one|Enter|Control+A|Control+X|Control+V|Control+V", "one\none\n", "one\none\n")]
    [InlineData("'one|Escape|'two", "onetwo", "onetwo")]
    [InlineData("'one|Tab|Shift+Tab|'two", "onetwo", "onetwo")]
    public void In_a_field_of_several_lines_Enter_begins_a_new_one_and_no_other_key_costs_the_text(string keys, string text, string shown)
    {
        var letter = AddLetter(height: 3);
        letter.Focus();

        Type(keys);

        Assert.Equal((text, shown, true), (letter.Text, letter.Label!.Shown, letter.IsFocused));
    }

    /// <summary>There are four lines, and only two are seen.</summary>
    [Theory]
    [InlineData("Up|'x", "one two three\n4x\nthree")]
    [InlineData("Up|Up|'x", "one two threex\n4\nthree")]
    [InlineData("Up|Up|Up|Up|Up|Down|Down|Down|'x", "one two three\n4\nthreex")]
    [InlineData("Up|Left|Up|'x", "one two xthree\n4\nthree")]
    [InlineData("Up|Up|Up|End|'x", "one twox three\n4\nthree")]
    [InlineData("Up|Up|Home|Down|Down|'x", "one two three\n4\nxthree")]
    [InlineData("Up|Up|Shift+Down|'x", "one two threex\nthree")]
    public void Up_and_Down_lead_through_the_lines_and_keep_the_column(string keys, string text)
    {
        var letter = AddLetter(height: 1.3f);
        game.TypeInto(letter, "one two three\n4\nthree");

        Type(keys);

        Assert.Equal(text, letter.Text);
    }

    [Theory]
    [InlineData("one\n\ntwo", "onex\n\ntwo")]
    [InlineData("one two three", "one twox three")]
    public void A_click_beside_a_short_line_puts_the_caret_at_its_end(string before, string after)
    {
        var letter = AddLetter(height: 3);
        game.TypeInto(letter, before);

        game.Tap(letter.Owner.Position + new Vector3(1, 1.2f, 0));
        Type("'x");

        Assert.Equal(after, letter.Text);
    }

    [Fact]
    public void An_open_list_covers_the_form_scrolls_and_closes_at_any_click()
    {
        game.Tap(dropdown.Owner);
        game.Tap(button.Owner);
        Assert.Equal(("b", false), (caption.Text, dropdown.IsOpen));

        game.Tap(dropdown.Owner);
        game.Tap(toggle.Owner);
        Assert.False(dropdown.IsOpen);

        game.Tap(dropdown.Owner);
        game.Drag(new(0, 1, 0), new(0, 3, 0));
        Assert.Equal(["c", "d", "e"], dropdown.Owner.GetAllBelow<TextMesh>().Where(static row => row.Owner.Inherited.Window!.Value.Contains(row.Bounds.Centre)).Select(static row => row.Text));
        Input.TurnWheel(1);
        game.Run(1);
        game.Tap(new Vector3(0, 1, 0));

        dropdown.Options = ["only"];
        Assert.Equal(["choice 1", "choice 3", "choice 0"], told);
    }

    [Fact]
    public void A_list_closes_with_its_form_and_no_key_changes_the_choice_behind_a_dialog()
    {
        game.Tap(dropdown.Owner);
        group.Owner.Active = false;
        game.Step();
        group.Owner.Active = true;
        game.Tap(button.Owner);

        dropdown.Focus();
        game.Add(new("Backdrop", z: -2) { new BoxCollider(20, 20) });
        Type("Down|Enter");

        Assert.Equal(["click"], told);
        Assert.False(dropdown.IsOpen);
    }

    [Fact]
    public void A_list_at_the_foot_of_the_screen_stays_in_the_picture()
    {
        dropdown.Owner.LocalPosition = new(0, -4.4f, 0);

        game.Tap(dropdown.Owner);
        game.Run(0.5);
        game.Tap(new Vector3(0, -4.5f, 0));

        Assert.Equal(2, dropdown.Value);
    }

    TextField AddLetter(float height)
    {
        var letter = new TextField { Label = new() { Wraps = true } };
        game.Add(Stack().With(letter, letter.Label, new Hitbox()).Sized(2.2f, height).At(5, 0));
        return letter;
    }

    /// <summary>Keys by their names and text after an apostrophe, all in one frame.</summary>
    void Type(string strokes)
    {
        foreach (var stroke in strokes.Split('|'))
            if (stroke[0] == '\'')
                Input.Type(stroke[1..]);
            else
            {
                var keys = stroke.Split('+').Select(static name => Enum.Parse<Key>(name is "Shift" or "Control" ? "Left" + name : name)).ToList();
                keys.ForEach(Input.Press);
                keys.ForEach(Input.Release);
            }
        game.Step();
    }
}
