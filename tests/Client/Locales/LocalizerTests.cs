/*
 * Checks that what is on the screen follows the chosen language: texts, members of plain objects
 * and lists, sounds, pictures and the menu for choosing a language. The tests show objects on a
 * ScreenGame and change the language, either with Speak, which sets the UI locale on the
 * LocaleManager, or by a click in the menu. They then compare the words or assets that the objects
 * hold. Line and Page stand in for a game's own localizable data, reached through member names
 * given as strings.
 */
using Autofac;
using Vexo.Glocalization;
using Vexo.Glocalization.Plugin;
using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale.Tests;

public sealed class LocalizerTests
{
    [Fact]
    public void Words_follow_language_key_and_arguments_also_after_being_hidden()
    {
        using var screen = new ScreenGame();
        // The argument has braces of its own and must come out as "{Mila}", not be read as another
        // placeholder.
        var (greeting, answer) = (new LocalizedText("Quillfen.WelcomeBackMenu.WelcomeBackMessage", "{Mila}"), new LocalizedText("Quillfen.Yes"));
        screen.Show(FullScreen(Widgets.Text(greeting), Widgets.Text(answer)));
        Assert.Equal(["Welcome back, {Mila}!", "Yes"], screen.Game.Texts());

        // A label on an inactive object keeps its old word through the change of language and
        // catches up when the object is active again: "Yes" stays until then, and then turns to
        // "Ja".
        answer.Owner.Active = false;
        screen.Speak("de-DE");
        Assert.Equal("Yes", answer.Label.Text);
        answer.Owner.Active = true;
        Assert.Equal("Ja", answer.Label.Text);

        (answer.Key, greeting.Arguments) = ("Quillfen.No", ["Bo"]);
        // No frame is stepped in between, so a new key or new arguments must rewrite the label at
        // once.
        Assert.Equal("Nein", answer.Label.Text);
        Assert.Equal("Bo, da bist du ja!", greeting.Label.Text);
    }

    class Line(string key) : ILocalizable
    {
        /// <summary>
        /// The member is named by a string and is private, so the localizer has to find it by
        /// reflection.
        /// </summary>
        public IEnumerable<LocalizedField> LocalizedFields { get; } = [new("Hidden", key)];
        public string Words => Hidden;
        string Hidden { get; set; } = "";
    }

    /// <summary>
    /// Adds nothing on purpose: reflection on a derived type does not return private members of its
    /// base, so the search must climb to Line.
    /// </summary>
    sealed class Derived(string key) : Line(key);

    sealed class Page : Component
    {
        public Line first = new Derived("Quillfen.Yes");
        /// <summary>
        /// The empty entry must be passed over without ending the walk through the list.
        /// </summary>
        public List<Line?> more = [null, new("Quillfen.No")];
    }

    [Fact]
    public void Objects_and_lists_in_a_member_are_localized_within_and_a_missing_key_ends_the_pass()
    {
        using var screen = new ScreenGame();
        var (page, text) = (new Page(), new TextMesh("unwritten"));
        screen.Game.ExpectFault("The key Nothing was not found");
        // Fields are written in this order. "Nothing" is missing, so the pass ends there and the
        // last field keeps "unwritten", though its own key exists.
        screen.Show(new SceneObject("Page") { page, text, new Localizer(new(page, "first"), new(page, "more"), new(text, "Font", "Nothing"), new(text, "Text", "Quillfen.Ok")) });
        // Joins after the first pass and so gets its word from the next one.
        page.more.Add(new("Quillfen.Cancel"));

        Assert.Throws<ArgumentException>(() => screen.Speak("de-DE"));

        Assert.Equal(["Ja", "Nein", "Abbrechen", "unwritten"], [page.first.Words, page.more[1]!.Words, page.more[2]!.Words, text.Text]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_sound_and_a_picture_change_with_the_language_and_what_played_plays_on(bool plays)
    {
        using var screen = new ScreenGame(builder =>
        {
            Glocale[] locales = [Speaking("en-US"), Speaking("de-DE")];
            builder.RegisterInstance(new LocaleSettings { DefaultLocale = locales[0], DefaultLocaleUI = locales[0], Locales = locales });
            new LocalizationAudioPluginScriptableInstaller().Install(builder);
            new LocalizationSpritePluginScriptableInstaller().Install(builder);
        });
        var (source, look, flag) = (new AudioSource(), new LocalizedLook(), new Sprite());
        screen.Show(new SceneObject("Voice") { source, flag, look, new Localizer(new(source, "Clip", "hello"), new(look, "Picture", "hello")), new AudioSourceClipLocalizer() });
        if (plays)
            source.Play();

        screen.Speak("de-DE");

        // The new clip must neither stop a source that was playing nor start one that was silent.
        // The localizer writes to the look, but the picture is read from the sprite beside it, so
        // the look has to hand it on.
        Assert.Equal(("de-DE", plays, "Std/Flag/Flag_de-DE"), (source.Clip!.Name, source.IsPlaying, flag.Picture));

        static Glocale Speaking(string culture)
        {
            World.Current.Resources.DefineAsset($"{culture}/clips", new LocalizationAudioClipBundle { localizations = { new LocalizationAudioClip("hello", new(culture, 5)) } });
            World.Current.Resources.DefineAsset($"{culture}/flags", new LocalizationSpriteBundle { localizations = { new LocalizationSprite("hello", new($"Std/Flag/Flag_{culture}")) } });
            // A module names its bundles by path: "/Resources/de-DE/clips" leads to the asset
            // defined above as "de-DE/clips".
            return new(culture) { LocalizationModules = [new(culture, new(default, $"/Resources/{culture}/clips", "AudioClip"), new(default, $"/Resources/{culture}/flags", "SpriteAsset"))] };
        }
    }

    [Fact]
    public void The_language_menu_rewrites_the_screen_shows_the_choice_and_closes()
    {
        using var screen = new ScreenGame();
        var (game, menu) = (screen.Game, new LocaleSelectionMenu());
        game.World.Screen.Resize(960, 720);
        screen.Show(FullScreen(Column(Widgets.Text(new LocalizedText("Quillfen.Yes")), LanguageWidgets.Launcher(screen.Resolve<LocaleManager>(), menu))), LanguageWidgets.Menu(menu));
        Assert.Equal(["Yes", "English"], game.Texts());

        game.Click("English");
        game.Run(0.5);
        Assert.Equal(screen.Resolve<LocaleManager>().AvailableLocales.Count, menu.LocaleSelectionMenuButtons.Count());
        // One row more than there are locales, to see that the menu still fits a screen of 960 by
        // 720.
        menu.AddLocaleSelectionButton("xx-XX", "One row more", null);
        Assert.Empty(game.Misfits());
        game.Click("Suomi");
        game.Run(0.5);
        Assert.Equal(["Kyllä", "Suomi"], game.Texts());

        // The launcher bears the name of the current language, so the same word that chose Finnish
        // now opens the menu again.
        game.Click("Suomi");
        game.Run(0.5);
        game.Strike(Key.Escape);
        Assert.False(menu.Visible);
        // Culture names are unique in the menu: a second "fi-FI" is refused, and once its row is
        // removed a second removal fails too.
        Assert.Throws<ArgumentException>(() => menu.AddLocaleSelectionButton("fi-FI", "Again", null));
        menu.RemoveLocaleSelectionButton("fi-FI");
        Assert.Throws<ArgumentException>(() => menu.RemoveLocaleSelectionButton("fi-FI"));
    }
}
