/*
 * Puts many widgets on one screen, behind four tabs, in a dialog whose foot holds the tools that
 * work on the whole screen. Build makes the shared question, spinner and language menu first,
 * because the pages and foot buttons keep references to them, then returns the scene with these
 * overlays after the dialog. Showing binds each tab to its page, so the toggle group decides which
 * page is active. Most page buttons do nothing but open the question, whose own buttons only close
 * it. The accessibility manager and the locale manager come from the scope, which Install
 * prepares.
 */
using Autofac;
using Quillfen.Accessibility;
using Quillfen.Transitions;
using Quillfen.Transitions.NuboWall;
using Vexo.Glocalization;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Every widget on one screen, with real texts: to look at in each language and window, and to copy from.</summary>
public static class GalleryScene
{
    /// <summary>
    /// Serves as scene name, dialog title and the key under which Spin shows and hides the spinner.
    /// </summary>
    public const string Name = "Gallery";

    const string Usage = "Try all with mouse, Tab and Enter. The buttons at the foot read aloud, wait, cover and translate.";
    const int Rows = 200;

    /// <summary>
    /// Each entry completes a picture path, as "fox" gives "avatar-fox", so it must match an
    /// existing picture. Profile cycles through them for its rows, and the carousel of Keypad shows
    /// each once.
    /// </summary>
    static readonly string[] avatars = ["frog", "fox", "strawberry", "lemon", "bear", "cat", "plum", "duck"];
    /// <summary>
    /// Chosen to strain the layout and the text drawing: Latin and Japanese letters, a name that
    /// holds markup tags, and one far longer than the rest.
    /// </summary>
    static readonly string[] names = ["Aiko", "Mila", "Jonas", "さくら", "<b>Tom</b>", "Maximiliane-Friederike von Stein", "Ida"];
    /// <summary>
    /// Endings of the "sync-" picture paths, used in turn by the rows of Profile.
    /// </summary>
    static readonly string[] syncStates = ["synchronized", "waiting", "none", "faulted"];

    public static SceneDefinition Definition { get; } = new(Name, Build)
    {
        Install = static builder =>
        {
            // The texts are installed for the language that the application has at this moment, as
            // a two-letter code.
            AccountLocales.Installer(World.Current.Application.Language.TwoLetterISOLanguageName).Install(builder);
            // The reader starts enabled, so the first press of the "access" button in the foot
            // turns it off.
            builder.RegisterModule(new AccessibilityInstaller(new() { isReaderEnabled = true }));
        },
    };

    static SceneObject[] Build(IComponentContext scope)
    {
        // One question serves all the pages. It must exist before they are built, as their buttons
        // take question.Ask, while its own scene object is only built further down, in the
        // returned array.
        var (question, spinner, languages) = (new Question(), new SpinnerView(), new LocaleSelectionMenu());
        var reader = scope.Resolve<AccessibilityManager>();
        // Shared by the four tabs. It has nothing chosen until the first tab joins, which is how
        // Showing finds the page to open with.
        var tabs = new ToggleGroup();
        (string Key, SceneObject Page)[] pages =
        [
            ("Profiles.Title", Profiles(question)),
            ("StatusMenu.SettingsButton", Settings()),
            ("StatusMenu.AccountManagementButton", Buttons(question)),
            ("StatusMenu.ClassCodeButton", Keypad()),
        ];
        // The tabs and the stack are both made from the pages array, so tab and page keep the same
        // order, and each tab takes its object name from its page.
        return
        [
            new("Main Camera", z: -20) { new Camera() },
            new("Greenhouse", z: 1) { new Sprite("family/profiles/profiles-greenhouse") },
            FullScreen(
                Dialog(Name, 11.8f,
                    Tabbed(
                        Row(pages.Select(page => Tab(Showing(page.Page, tabs), Say(page.Key)).Named(page.Page.Name))),
                        Stack(pages.Select(static page => page.Page))
                    ).Grow(),
                    Row(
                        Link(new(), Say("TermsAndPrivacy.PrivacyPolicyButton")),
                        Spring(),
                        IconButton(new(() => reader.SetEnable(!reader.IsEnabled)), "access").Spoken("Quillfen.AccessibilityMenu.ReaderToggle"),
                        IconButton(new(() => spinner.Run(token => Spin(spinner, token))), "refresh", ButtonColour.Green).Named("Spinner"),
                        IconButton(new(() => spinner.Run(Cover)), "swap", ButtonColour.Gold).Named("Wall"),
                        LanguageWidgets.Launcher(scope.Resolve<LocaleManager>(), languages)
                    ).Named("Foot").High(1),
                    BackButton(new(() => World.Current.Application.Quit()))
                ).High(9.3f).Gap(0.15f),
                Stack().Named("Usage").With(new Label(Usage) { CharacterSize = 0.24f, OutlineColour = Colour.Black, OutlineWidth = 0.03f }).Align(0.5f, 0)),
            question.Build(),
            LanguageWidgets.Menu(languages),
            Waiting(spinner),
        ];
    }

    /// <summary>
    /// Shows the spinner for three seconds. Showing and hiding must use the same key, here the
    /// scene's name.
    /// </summary>
    static async Task Spin(SpinnerView spinner, CancellationToken token)
    {
        spinner.SetVisible(true, Name);
        await After.Seconds(3, token);
        spinner.SetVisible(false, Name);
    }

    /// <summary>
    /// Runs the wall transition with a one-second wait as the work it covers. The token goes both
    /// to the transition and, through it, to the wait.
    /// </summary>
    static Task Cover(CancellationToken token) =>
        new SceneTransitioner(new() { template = NuboTransitioner.Template }).Transition(static token => After.Seconds(1, token), token);

    /// <summary>
    /// Adds the common "Quillfen." prefix, so "Profiles.Title" looks up "Quillfen.Profiles.Title".
    /// Callers must leave the prefix out, unlike Spoken in the foot, which is given the full key.
    /// </summary>
    static Caption Say(string key) => new LocalizedText("Quillfen." + key);

    /// <summary>
    /// Makes the tab for a page and lets its state decide whether the page is active.
    /// </summary>
    static Toggle Showing(SceneObject page, ToggleGroup tabs)
    {
        // The initialiser runs in order: the group is asked for its choice before this tab joins
        // it. For the first tab Chosen is null, so tab and page both start on; the later ones
        // start off, because the group then has a choice. Setting Group first could change that
        // answer.
        var tab = new Toggle { IsOn = page.Active = tabs.Chosen == null, Group = tabs };
        // Only later changes arrive here; the page's first state was set directly above.
        tab.Changed.Subscribe(isOn => page.Active = isOn);
        return tab;
    }

    /// <summary>
    /// The two buttons stay above the list, which alone scrolls through the 200 rows.
    /// </summary>
    static SceneObject Profiles(Question question) => Column(
        Row(
            Button(Say("Profiles.CreateButton"), question.Ask, ButtonColour.Green, icon: "plus"),
            Button(Say("Profiles.ImportButton"), question.Ask, icon: "bring")).Gather(0),
        List(new(), Column(Enumerable.Range(0, Rows).Select(row => Profile(row, question))).Gap(0.1f))
    ).Named("Profiles");

    /// <summary>
    /// Picks each part by the remainder of the row, so any row count works. Row 9 shows avatar 9 %
    /// 8 = 1, "fox", the name 9 % 7 = 2, "Jonas", with the number 10, and the state 9 % 4 = 1,
    /// "waiting". Every third row, from row 2 on, has its refresh button disabled to show that
    /// look.
    /// </summary>
    static SceneObject Profile(int row, Question question) => ListRow(
        Picture($"{Art}avatar-{avatars[row % avatars.Length]}", 0.5f),
        Text($"{names[row % names.Length]} {row + 1}", 0.4f).Grow(),
        Picture($"{Art}sync-{syncStates[row % syncStates.Length]}", 0.8f),
        IconButton(new() { Interactable = row % 3 != 2 }, "refresh", ButtonColour.Green),
        IconButton(new(question.Ask), "pencil"),
        IconButton(new(question.Ask), "bin", ButtonColour.Red)
    ).Named($"Profile{row + 1}");

    /// <summary>
    /// Shows the input widgets: text fields, dropdown, tick boxes, switch and slider.
    /// </summary>
    static SceneObject Settings()
    {
        // The switch and the group sit in different rows: "reads" is drawn in the grid, while
        // "reader" is attached to the row with the tick box and slider.
        var (reads, reader) = (new Toggle { IsOn = true }, new ControlGroup());
        // Turning the switch off makes that whole row unusable through its group, without touching
        // each control.
        reads.Changed.Subscribe(isOn => reader.Interactable = isOn);
        // The dropdown's twelve options are class names from "1a" to "4c": place 4 gives 1 + 4 / 3
        // = 2 and 'a' + 4 % 3 = 'b', so "2b".
        return Column(
            Row(
                Field(new() { CharacterLimit = 40 }, Say("Profiles.NamePlaceholder")).Grow(),
                Dropdown(new() { Options = [.. Enumerable.Range(0, 12).Select(static place => $"{1 + place / 3}{(char)('a' + place % 3)}")] })),
            Grid(2,
                TickRow(new() { IsOn = true }, Paragraph(Say("AccessibilityMenu.NavigationToggle"), alignment: TextAlignment.Left).Grow()),
                ListRow(Text(Say("AccessibilityMenu.ReaderToggle")).Grow(), Switch(reads))),
            ListRow(
                TickBox(new()),
                Picture("family/status/speed-slow").Sized(0.9f, 0.8f),
                Slider(new() { Max = 100, Step = 1, Value = 50 }).Grow(),
                Picture("family/status/speed-fast").Sized(0.9f, 0.8f)).With(reader),
            Field(new(), Say("Profiles.EmptyMessage"), lines: 2)
        ).Named("Settings");
    }

    /// <summary>
    /// Shows the button kinds, sizes and colours. The two that are not interactable have no action,
    /// as they are there for their disabled look.
    /// </summary>
    static SceneObject Buttons(Question question) => Column(
        Grid(2,
            Entry(new(question.Ask), Say("StatusMenu.ChangeProfileButton"), "swap", ButtonColour.Green),
            Entry(new(question.Ask), Say("StatusMenu.TeacherGuideButton"), "book"),
            Entry(new(question.Ask), Say("StatusMenu.AccessibilityButton"), "access", ButtonColour.Plum),
            Entry(new() { Interactable = false }, Say("StatusMenu.JoinNewClassButton"), "join", ButtonColour.Gold)),
        Row(
            Button(Say("Login.LogIn"), question.Ask, ButtonColour.Green, ButtonSize.Large),
            Button(Say("Maybe"), question.Ask, ButtonColour.Gold),
            RoundButton(new(question.Ask), "gear")),
        Row(
            Button(Say("Login.LogoutAnyways"), question.Ask, ButtonColour.Red, ButtonSize.Small),
            Button(new Button { Interactable = false }, Say("TryAgain"), size: ButtonSize.Small))
    ).Named("Buttons");

    static SceneObject Keypad()
    {
        // Read-only to the keyboard, so the keypad is the way in: its keys append to Text and
        // Erase shortens it.
        var code = new TextField { IsReadOnly = true, CharacterLimit = 5 };
        // Held in a variable because Turn must ask it for the nearest cell and move it.
        var carousel = new ScrollArea(Axis.Horizontal) { Snaps = true };
        return Row(
            Widgets.Keypad(digit => KeypadKey(new(() => code.Text += digit), $"{digit}"), KeypadKey(new(Erase), null)),
            Card(
                Heading(Say("ClassCodeMenu.ClassCodeMessage")),
                Field(code),
                Paragraph(new Label("Text can be <b>bold</b> and <size=48>large</size>.") { IsMarkup = true }, 0.3f),
                Row(
                    Pager(new(() => Turn(-1)), forward: false),
                    Scroll(carousel, Row(avatars.Select(avatar => PictureButton(new(), $"{Art}avatar-{avatar}")))).Grow(),
                    Pager(new(() => Turn(1)), forward: true))
            ).Gather(0.5f).Grow()
        ).Named("Keypad");

        // The lower bound of 0 keeps an empty code empty, where a length of -1 would throw; "123"
        // becomes "12".
        void Erase() => code.Text = code.Text[..Math.Max(0, code.Text.Length - 1)];

        // Moves the carousel by one picture, back for -1 and on for 1.
        void Turn(int step)
        {
            // Read at each press, so the cells are those that the content holds now, in their
            // order on screen.
            var cells = carousel.Content.Owner.Children.ToList();
            // Counts from the cell nearest to the resting place, so it also works after dragging
            // by hand. Clamping stops at the ends: with eight pictures, index 7 and step 1 give 8,
            // which becomes 7.
            carousel.SnapTo(cells[Math.Clamp(cells.IndexOf(carousel.Closest!) + step, 0, cells.Count - 1)]);
        }
    }

    /// <summary>A dialog that fades in over the rest.</summary>
    sealed class Question : View
    {
        /// <summary>
        /// Called once, by the scene. The overlay fades with this view's visibility, so Ask and
        /// Close need only set that.
        /// </summary>
        public SceneObject Build()
        {
            var modal = new Modal();
            // Escape takes the same way out as the buttons.
            modal.Escaped.Subscribe(_ => Close());
            return Overlay(modal,
                Dialog(Say("Login.ForceLogoutTitle"), 9.2f,
                    Paragraph(Say("Login.ForceLogoutWarning")),
                    Row(Button(Say("Login.LogoutAnyways"), Close, ButtonColour.Red), Button(Say("Cancel"), Close)),
                    CloseButton(new(Close)))
            ).Named("Question").Fading(this);
        }

        /// <summary>
        /// Handed to buttons as their action. Nothing is returned to the asker, whichever answer is
        /// pressed.
        /// </summary>
        public void Ask() => SetVisible(true);

        void Close() => SetVisible(false);
    }
}
