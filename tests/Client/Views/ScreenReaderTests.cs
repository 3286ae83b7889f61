/*
 * Checks the screen reader: what it says, how keys move its focus, how it scrolls and frames long
 * texts, and which settings silence it or outlast a run. ScreenGame registers itself as the IVoice
 * and notes sentences in Spoken instead of sounding them, so most checks compare that list. The
 * last two tests use a bare HeadlessGame and the SystemVoice itself.
 */
using Quillfen.Accessibility;
using Vexo.Glocalization;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale.Tests;

public sealed class ScreenReaderTests
{
    /// <summary>
    /// Enabled from the start, so the tests that use it need no call of SetEnable.
    /// </summary>
    static readonly AccessibilityInstaller.Settings reading = new() { isEnabled = true, isReaderEnabled = true };

    static void Strike(ScreenGame screen, params Key[] keys) => Array.ForEach(keys, screen.Game.Strike);

    [Fact]
    public void Keys_lead_through_a_screen_and_into_its_dialog_and_back()
    {
        using var screen = new ScreenGame(reader: reading);
        var dialog = new View();
        screen.Show(
            FullScreen(Column(
                Heading("Hello"),
                ListRow(Text("Music").Grow(), Switch(new())),
                RoundButton(new(() => dialog.SetVisible(true)), "gear").Spoken("Quillfen.StatusMenu.SettingsButton"))),
            Overlay(Dialog("Title", 8, Paragraph("Sure?"), Button(new LocalizedText("Quillfen.No"), () => dialog.SetVisible(false)))).Fading(dialog));

        Strike(screen, Key.Down);
        // The frame around the focused element is drawn as shapes on the overlay.
        Assert.NotEmpty(screen.Game.World.Screen.Overlay.Shapes);
        Strike(screen, Key.Tab, Key.Right, Key.Enter, Key.Down, Key.Enter);
        // Gives the dialog time to open before the next keys are meant for it.
        screen.Game.Run(0.5);
        Strike(screen, Key.Down, Key.Down, Key.Up, Key.Enter);
        screen.Game.Run(0.5);

        // A switch is read with the text of its row, "Music. No", and after it is turned with its
        // new state, "Yes". The dialog opens with title and text in one sentence. In it, Down
        // reaches "No", a second Down wraps round to "Title", Up goes back, and Enter closes it,
        // which returns the focus to the gear that opened it.
        Assert.Equal(["Hello", "Music", "Music. No", "Yes", "Settings", "Title. Sure?", "No", "Title", "No", "Settings"], screen.Spoken);
    }

    [Fact]
    public void A_text_longer_than_its_window_opens_at_its_top_scrolls_by_keys_and_is_framed_inside_the_window()
    {
        using var screen = new ScreenGame(reader: reading);
        var (area, text) = (new ScrollArea(), string.Join("\n", Enumerable.Range(1, 60)));
        screen.Show(Overlay(Dialog("Thanks", 8, List(area, Column(Paragraph(text))), Button("Close", () => { })).High(8)));
        screen.Game.Run(0.5);
        // The title is read before the text, so the part after the last ". " is the text. It has
        // 60 lines and no such mark within it. Position 0 is the top.
        Assert.Equal((text, 0), (screen.Spoken[^1].Split(". ")[^1], area.Position));

        var window = area.Get<Rect>()!.Bounds;
        Assert.NotEmpty(screen.Game.World.Screen.Overlay.Shapes);
        // Shapes are in screen coordinates and the window is in world units, hence the conversion.
        // The text runs far past the window, so a frame around all of it would fail here.
        Assert.All(screen.Game.World.Screen.Overlay.Shapes, line => Assert.InRange(Camera.Main.ScreenToWorld(line.Centre).Y, window.Min.Y - 0.2f, window.Max.Y + 0.2f));

        Strike(screen, Key.Down, Key.PageDown);
        screen.Game.Run(1);
        // The two keys together scroll by one to one and a half windows.
        Assert.InRange(area.Position, area.Get<Rect>()!.Size.Y, 1.5f * area.Get<Rect>()!.Size.Y);
        for (var strokes = 0; screen.Spoken[^1] != "Close"; strokes++)
        {
            // Ends the loop with a failure if Down has not reached the button after 60 strokes.
            Assert.InRange(strokes, 0, 60);
            Strike(screen, Key.Down);
        }
        Assert.InRange(area.Share, 0.9f, 1);
    }

    [Fact]
    public void What_is_typed_is_read_back()
    {
        using var screen = new ScreenGame(reader: reading);
        screen.Show(FullScreen(Field(new(), "Name")));

        Strike(screen, Key.Tab);
        screen.Game.Type("Mila");
        // The reader notices the typed text in a frame, not during the typing.
        screen.Game.Step();

        Assert.Equal(("Name", "Mila"), (screen.Spoken[0], screen.Spoken[^1]));
    }

    /// <summary>
    /// With speech off the focus still moves, but nothing is said. The stub ignores SetEnable
    /// altogether, so nothing is focused even though its speech is on.
    /// </summary>
    [Theory]
    [InlineData(false, true, true, 1)]
    [InlineData(false, false, true, 0)]
    [InlineData(true, true, false, 0)]
    public void The_focus_moves_also_in_silence_but_never_in_a_stub(bool stub, bool speaks, bool moves, int sentences)
    {
        using var screen = new ScreenGame(reader: new() { useStub = stub, isReaderEnabled = speaks });
        screen.Show(FullScreen(Button("Go", () => { })));

        screen.Resolve<AccessibilityManager>().SetEnable(true);
        screen.Game.Step();

        Assert.Equal((moves, sentences), (screen.Game.World.Controls.Focused != null, screen.Spoken.Count));
    }

    [Fact]
    public void The_next_run_begins_with_the_switches_of_this_one()
    {
        var (folder, settings) = (Directory.CreateTempSubdirectory(), new AccessibilityInstaller.Settings { saveEnabledState = true });
        // The first game is disposed before the second starts. The settings leave isEnabled unset,
        // so the second can learn of the switches only through the shared folder.
        using (var first = new ScreenGame(reader: settings, dataFolder: folder.FullName))
        {
            var manager = first.Resolve<AccessibilityManager>();
            manager.SetEnable(true);
            (manager.IsReaderEnabled, manager.SpeechRate) = (true, 80);
        }

        using (var second = new ScreenGame(reader: settings, dataFolder: folder.FullName))
            Assert.True(second.Resolve<AccessibilityManager>() is { IsActived: true, SpeechRate: 80 });
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The stub leaves news empty and the joined label blank, and joining that one blank text gives
    /// "".
    /// </summary>
    [Theory]
    [InlineData(false, "click down One Two")]
    [InlineData(true, "")]
    public void Bypasses_hand_on_clicks_and_join_texts_unless_the_reader_is_a_stub(bool stub, string expected)
    {
        using var screen = new ScreenGame(reader: new() { useStub = stub });
        var (news, joined) = (new List<string>(), new TextMesh());
        var (target, clicks, taps) = (new Button(() => news.Add("click")), new Button(), new Button());
        target.PointerDown.Subscribe(_ => news.Add("down"));
        var texts = new SceneObject("Texts") { Line("One"), Line("Two") };
        // The two bypass buttons hand on different things: the first passes its click to the
        // target, the second the press of the pointer. The label gathers the lines below "Texts"
        // with a space between them.
        screen.Show(new("Target") { target }, texts, new("Joined") { joined, new AccessibleBypassLocalizedTextContainerLabel(joined, texts) },
            new("Clicks") { clicks, new AccessibleBypassPointerClickHandlerButton(clicks, target) }, new("Taps") { taps, new AccessibleByPassPointerDownUpHandlerButton(taps, target) });

        clicks.Click();
        taps.Click();

        Assert.Equal(expected, string.Join(' ', news.Append(joined.Text)));

        static SceneObject Line(string words)
        {
            var (text, localizer) = (new TextMesh(words), new Localizer());
            return new(words) { text, localizer, new AccessibleBypassLocalizedText(text, localizer) };
        }
    }

    [Fact]
    public void The_system_speaks_every_language_and_takes_no_text_for_an_option()
    {
        using var game = new HeadlessGame();
        var voice = new SystemVoice();

        // The text starts like a command line option. A clip of at least 0.3 seconds shows that it
        // was spoken, and the upper limit rules out something much longer being read.
        foreach (var locale in AccountLocales.Settings().Locales)
            Assert.InRange(game.Await(voice.Speak("--version 12", locale.CultureName, 170, TestContext.Current.CancellationToken))!.Length, 0.3, 8);
    }

    [Fact]
    public void A_missing_voice_is_one_line_in_the_log()
    {
        using var game = new HeadlessGame();
        var voice = new SystemVoice("no-such-voice");

        // Asked twice, since the second failure must return null as well but leave no second line
        // in the log.
        for (var time = 0; time < 2; time++)
            Assert.Null(game.Await(voice.Speak("Hello", "en-US", 170, TestContext.Current.CancellationToken)));

        Assert.Single(game.Lines);
    }
}
