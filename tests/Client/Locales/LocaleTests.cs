/*
 * Tests how locales are chosen, loaded and announced, how text files are parsed, and whether the
 * game's own texts are complete. The tests of rules use three small locales built here, with
 * German and Finnish based on English, and either a bare LocaleManager or a ScreenGame from Start
 * with bundles defined in memory. The tests of content read the real content folder and compare
 * the languages with each other and with the keys named in the source code.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Autofac;
using Vexo.Core;
using Vexo.Glocalization;
using Vexo.Glocalization.Plugin;

namespace Quillfen.Tallyvale.Tests;

public sealed class LocaleTests
{
    /// <summary>
    /// Static initializers run in the order written, so English must come first; otherwise the
    /// other two would get a null base.
    /// </summary>
    static readonly Glocale english = WithBundle("en-US"), german = WithBundle("de-DE", english), finnish = WithBundle("fi-FI", english);

    /// <summary>
    /// The bundle is looked up by the part of the path after Resources/ and without its extension,
    /// so x/Resources/de-DE.asset is found under the name de-DE that Define is given.
    /// </summary>
    static Glocale WithBundle(string culture, Glocale? baseLocale = null) =>
        new(culture) { BaseLocale = baseLocale, LocalizationModules = [new(culture, new LocalizationBundleEntry(LocalizationBundleMode.Standard, $"x/Resources/{culture}.asset", "String"))] };

    static LocaleSettings Settings(LocaleManagementPolicy policy = default) =>
        new() { DefaultLocale = german, DefaultLocaleUI = german, Locales = [english, german, finnish], LocaleManagementPolicy = policy };

    /// <summary>
    /// The key "only" exists in English alone, so finding it from Finnish proves that the base
    /// locale was loaded.
    /// </summary>
    static ScreenGame Start(LocaleManagementPolicy policy) => new(builder =>
    {
        builder.RegisterInstance(Settings(policy));
        Define("en-US", ("yes", "Yes"), ("only", "English"));
        Define("de-DE", ("yes", "Ja"));
        Define("fi-FI", ("yes", "Kyllä"));
    });

    /// <summary>
    /// Needs a current World, so it is called from the callback that sets up the game.
    /// </summary>
    static void Define(string path, params (string Key, string Text)[] texts)
    {
        var bundle = new LocalizationTextBundle();
        foreach (var (key, text) in texts)
            bundle.AddText(key, text);
        World.Current.Resources.DefineAsset(path, bundle);
    }

    sealed class Listener(string name, int priority, List<string> heard) : ILocaleHandler, IPrioritizable
    {
        public int Priority => priority;
        public void OnLocaleSet(Glocale locale, Glocale localeUI) => heard.Add($"{name} {localeUI}");
    }

    [Fact]
    public void Handlers_hear_of_a_change_by_priority_then_in_order_of_coming_and_of_nothing_else()
    {
        var heard = new List<string>();
        var locales = new LocaleManager(Settings(), [new Listener("late", -10, heard), new Listener("a", 0, heard), new Listener("b", 0, heard)]);
        locales.RegisterLocaleHandler(new Listener("early", 5, heard));
        // Each handler is told the current locale when it joins, so this first round follows the
        // order of coming: "late" is first despite its priority of -10.
        Assert.Equal(["late de-DE", "a de-DE", "b de-DE", "early de-DE"], heard);
        heard.Clear();

        // German is already the current locale and the next call changes only the default, so
        // neither is announced. The third is, from the highest priority to the lowest: 5, 0, 0,
        // -10.
        locales.SetLocaleUI(german);
        locales.SetDefaultLocaleUI("en-US");
        locales.SetLocaleUI(new CultureInfo("fi-FI"));

        Assert.Equal(["early fi-FI", "a fi-FI", "b fi-FI", "late fi-FI"], heard);
        Assert.Equal((german, german, english), (locales.CurrentLocale, locales.DefaultLocale, locales.DefaultLocaleUI));
    }

    [Fact]
    public void Wrong_use_of_locales_is_refused_and_changes_nothing()
    {
        // The uses share one manager and run in turn, so the checks at the end cover what they
        // leave behind together. Names are compared with their case, as "EN-us" shows, and a new
        // Glocale with a known name does not pass for the registered one.
        var locales = new LocaleManager(Settings(), []);
        (Action Use, string Complaint)[] uses =
        [
            (() => locales.SetLocaleUI("sv-SE"), "The given locale (sv-SE) is not available in the current settings"),
            (() => locales.SetLocaleUI(new Glocale("en-US")), "The given locale (en-US) is not available"),
            (() => locales.SetLocale("EN-us"), "The given locale name (EN-us) does not correspond to any existing locale"),
            (() => locales.SetDefaultLocale(new CultureInfo("sv-SE")), "The given culture info (sv-SE) does not correspond"),
            (() => locales.RegisterLocale(english), "The given locale en-US was already added"),
            (() => locales.UnregisterLocale(german), "The given locale de-DE is the current locale, it cannot be removed"),
            (() => locales.SetLocaleSettings(Settings() with { DefaultLocaleUI = null }), "default locale UI must be defined"),
        ];

        Assert.All(uses, use => Assert.Contains(use.Complaint, Assert.ThrowsAny<ArgumentException>(use.Use).Message));
        Assert.Equal([english, german, finnish], locales.AvailableLocales);
        Assert.Same(german, locales.CurrentLocaleUI);
    }

    /// <summary>
    /// The game starts in German and changes to Finnish. Manual keeps German and loads no base, so
    /// "only" is null; ManualCascade keeps German and adds English; AutoCascade adds English and
    /// drops German.
    /// </summary>
    [Theory]
    [InlineData(LocaleManagementPolicy.Manual, "de-DE fi-FI", null)]
    [InlineData(LocaleManagementPolicy.ManualCascade, "en-US de-DE fi-FI", "English")]
    [InlineData(LocaleManagementPolicy.AutoCascade, "en-US fi-FI", "English")]
    public void The_policy_decides_which_locales_are_loaded(LocaleManagementPolicy policy, string loaded, string? fromBase)
    {
        using var screen = Start(policy);
        var texts = screen.Resolve<LocalizationManager>();

        screen.Speak("fi-FI");

        Assert.Equal(loaded, string.Join(' ', new[] { english, german, finnish }.Where(texts.IsLocaleLoaded)));
        Assert.Equal(("Kyllä", fromBase), (texts.Get<string>("yes"), texts.GetObject("only", finnish)));
        // Under AutoCascade German has been unloaded by now and must be loaded again.
        screen.Speak("de-DE");
        Assert.Equal("Ja", texts.Get<string>("yes"));
    }

    [Fact]
    public void What_is_missing_is_named()
    {
        using var screen = Start(LocaleManagementPolicy.Manual);
        var texts = screen.Resolve<LocalizationManager>();
        // Makes a Swedish locale that is not in the settings, with one module whose bundle is the
        // thing at fault.
        Glocale With(LocalizationBundleMode mode, string path, string type) => new("sv-SE") { LocalizationModules = [new("m", new LocalizationBundleEntry(mode, path, type))] };
        string Failure(Glocale locale) => Assert.Throws<InvalidOperationException>(() => texts.LoadLocalizations(locale)).Message;

        Assert.Equal("The key no was not found for locale de-DE.", Assert.Throws<ArgumentException>(() => texts.Get<string>("no")).Message);
        // An unsupported type gives null and a log line, unlike a missing key, which throws.
        Assert.Null(texts.Get<SpriteAsset>("yes"));
        Assert.True(screen.Logged("SpriteAsset localization is not supported"));
        Assert.Equal("The bundle with path Loc/sv was not found", Failure(With(LocalizationBundleMode.Standard, "a/Resources/Loc/sv.asset", "String")));
        Assert.StartsWith("No compatible parser", Failure(With(LocalizationBundleMode.External, "a/Resources/sv.txt", "Sprite")));
        // A missing external file is only logged, while a missing standard bundle throws.
        texts.LoadLocalizations(With(LocalizationBundleMode.External, "a/Resources/sv.txt", "String"));
        Assert.True(screen.Logged("No text found for resource: sv"));
    }

    /// <summary>
    /// The first row splits at the first equals sign, trims the spaces around it, and takes \r\n,
    /// \r and \n as line ends. The second skips lines that start with # or //, but a space before
    /// the # makes it part of a key, and a line without an equals sign is dropped. The third turns
    /// a written \n into a line break, leaves \t alone and keeps the first of two equal keys. The
    /// fourth removes the outer quotes and halves the doubled ones.
    /// </summary>
    [Theory]
    [InlineData("a = b=c\r\n=x\rempty=\n\n", "[a | b=c][|x][empty|]")]
    [InlineData("# no=1\n// no=2\n #yes=3\nnothing", "[ #yes|3]")]
    [InlineData("a=1\\n2\\t\na=again", "[a|1\n2\\t]")]
    [InlineData("\"a=say \"\"hi\"\"\nb=2\"\n", "[a|say \"hi\"][b|2]")]
    public void A_file_of_properties_is_read_as_it_is_written(string file, string expected)
    {
        // The parser is given only "file" and finds text/file.txt in the content folder of the
        // running game, so the game must exist before Parse is called.
        var content = Directory.CreateTempSubdirectory();
        File.WriteAllText(Path.Combine(content.CreateSubdirectory("text").FullName, "file.txt"), file);
        using var game = new HeadlessGame(contentFolder: content.FullName);

        var bundle = new LocalizationTextBundleDotPropertiesParser().Parse("file");

        // Comes before the assertion, so that a wrong result leaves no folder behind; the bundle
        // no longer needs its file.
        content.Delete(recursive: true);
        Assert.Equal(expected, string.Concat(bundle.Select(item => $"[{item.Key}|{item.Resource}]")));
    }

    [Fact]
    public void Every_language_has_every_key_with_the_same_arguments_and_a_flag()
    {
        using var screen = new ScreenGame();
        var (locales, texts) = (screen.Resolve<LocaleManager>(), screen.Resolve<LocalizationManager>());
        // The keys of the locale itself, not those that English stands in for.
        string[] Shape(Glocale locale) => [.. texts.GetKeys(locale).Select(key => key + string.Concat(Regex.Matches(texts.Get<string>(key)!, "{.*?}").Select(match => match.Value).Order()))];
        // Shape joins each key with the sorted arguments of its text, so a welcome text with {0}
        // gives "Quillfen.WelcomeMessage{0}". Sorting lets a language place its arguments in
        // another order.
        var expected = Shape(locales.CurrentLocaleUI);

        // Ties the number of locales to the files on disk, so a language file without a locale is
        // noticed.
        Assert.Equal(Directory.GetFiles(Path.Combine(ContentFolder.Find(), "text/account"), "Account_*.txt").Length, locales.AvailableLocales.Count);
        Assert.Contains("Quillfen.WelcomeMessage{0}", expected);
        foreach (var locale in locales.AvailableLocales)
        {
            // Must come before Shape, which takes the keys of the given locale but the texts of
            // the current one.
            locales.SetLocaleUI(locale);
            Assert.Equal(expected, Shape(locale));
            Assert.NotNull(screen.Game.World.Resources.Picture(locale.FlagMedium!));
        }
        // Catches problems that are logged without an exception.
        Assert.Empty(screen.Game.Lines);
    }

    [Fact]
    public void Every_key_that_the_code_names_exists()
    {
        using var screen = new ScreenGame();
        var keys = screen.Resolve<LocalizationManager>().GetKeys(screen.Resolve<LocaleManager>().CurrentLocaleUI);
        // Finds only keys written out as a whole literal that is followed by a comma or a bracket;
        // a key put together at run time is not checked.
        var named = Directory.EnumerateFiles(Path.Combine(ContentFolder.Find(), "../src"), "*.cs", SearchOption.AllDirectories)
            .SelectMany(file => Regex.Matches(File.ReadAllText(file), @"(?:LocalizedText|Spoken|Get<string>)\(""((?:Quillfen|Campus)\.[\w.]*\w)""[,)]")).Select(match => match.Groups[1].Value).ToList();

        // Without this, a wrong folder or a pattern that matches nothing would let the test pass.
        Assert.NotEmpty(named);
        Assert.Empty(named.Except(keys));
    }

    [Fact]
    public void The_five_plugins_are_found_and_install_from_an_object()
    {
        var plugins = GlocalizationUtils.LocalizablePluginTypes.Select(Activator.CreateInstance).Cast<Component>();
        var installer = new GlocalizationMonoInstaller(AccountLocales.Settings("de"));
        // The plugins must sit on the installer's object before the game starts, since Install
        // runs while the game is being built.
        new SceneObject("Installers") { installer }.With(plugins);

        using var game = new HeadlessGame(installer.Install, ContentFolder.Find());

        var texts = game.World.Scope.Resolve<LocalizationManager>();
        Assert.Equal(["AudioClip", "FontAsset", "MeshFontAsset", "SpriteAsset", "String"], GlocalizationUtils.LocalizableTypes.Select(type => type.Name));
        // Compared as sets, since the order in which the manager lists its types does not matter.
        Assert.Equal(GlocalizationUtils.LocalizableTypes.ToHashSet(), texts.SupportedLocalizationTypes.ToHashSet());
        Assert.Equal("Ja", texts.Get<string>("Quillfen.Yes"));
        Assert.Equal(typeof(LocalizationTextBundle), GlocalizationUtils.GetLocalizationBundleType("String"));
        Assert.Equal(["DotProperties"], GlocalizationUtils.GetSupportedExternalBundleFormats(typeof(string)));
        Assert.Equal(["Picture", "Font", "MeshFont"], GlocalizationUtils.GetLocalizableFields(typeof(LocalizedLook)));
        // German is already based on English, so basing English on German would close a circle,
        // while German on English does not.
        Assert.Equal((true, false), (GlocalizationUtils.HasCircularDependencies(english, german), GlocalizationUtils.HasCircularDependencies(german, english)));
        Assert.False(typeof(LocalizationTextBundle).Extends(typeof(object)));
    }
}
