using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Vexo.Persistence;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Texts, digits and the family's choices, with the game's own content.</summary>
public sealed class TextTests : IDisposable
{
    readonly MemoryDataStorage storage = new();
    HeadlessGame game = new(contentFolder: ContentFolder.Find());
    TextManager texts;
    AppPrefManager? preferences;

    public TextTests() => texts = new(game.World.Resources);

    public void Dispose()
    {
        preferences?.Dispose();
        game.Dispose();
    }

    /// <summary>Starts the game again, on a device that is set to a language.</summary>
    void Restart(string deviceLanguage)
    {
        game.Dispose();
        game = new(contentFolder: ContentFolder.Find(), language: deviceLanguage);
        texts = new(game.World.Resources);
    }

    AppPrefManager Preferences()
    {
        preferences = new(storage, texts);
        preferences.Initialize();
        return preferences;
    }

    [Fact]
    public void A_text_file_holds_keys_texts_and_comments()
    {
        var read = TranslationParser.parse("# comment\r\n// another\r\n \t\r\n\r\na=b=c\nno text\nhello=Hello\\nWorld\rkey = text");

        Assert.Equal(new() { ["a"] = "b=c", ["hello"] = "Hello\nWorld", ["key "] = " text" }, read);
        Assert.Equal("Failed to parse <no text>", game.Lines.Single().Text);
    }

    [Fact]
    public void Texts_come_in_the_chosen_language_and_an_unknown_key_shows_itself()
    {
        Preferences().SetCurrentLanguage(Language.Polish, SubLanguage.None);

        Assert.Equal("Polski", texts.Get("LanguageName"));
        Assert.Equal("No.Such.Key", texts.Get("No.Such.Key"));
        Assert.Equal("No.Such.Key", texts.Get("No.Such.Key"));
        Assert.Equal(["Localization : Key unknown : No.Such.Key"], game.Lines.Select(static line => line.Text));
    }

    [Theory]
    [InlineData("one two three four", 10, false, "one two\nthree four")]
    [InlineData("one two three four", 0, false, "one two three four")]
    [InlineData("one\ntwo", 10, false, "one\ntwo")]
    [InlineData("これはペンです。赤い", 10, true, "これはペン\nです。赤い\n")]
    public void Long_lines_are_broken(string text, int max, bool forced, string lines) =>
        Assert.Equal(lines, AutoMultiligual.BreakLine(text, max, forced));

    [Theory]
    [InlineData("fr-CA", Language.French)]
    [InlineData("nn-NO", Language.Norwegian)]
    [InlineData("zh-CN", Language.ChineseSimplified)]
    [InlineData("zh-TW", Language.English)]
    [InlineData("ko-KR", Language.English)]
    [InlineData("", Language.English)]
    public void At_first_the_game_speaks_the_language_of_the_device(string deviceLanguage, Language language)
    {
        Restart(deviceLanguage);

        Assert.Equal(language, Preferences().CurrentLanguage);
        Assert.Empty(storage.GetAllKeys());
    }

    [Fact]
    public void A_choice_is_told_once_and_kept()
    {
        var preferences = Preferences();
        var changes = 0;
        preferences.onLanguageChanged += () => changes++;

        preferences.SetCurrentLanguage(Language.French, SubLanguage.Belgium);
        preferences.SetCurrentLanguage(Language.French, SubLanguage.Belgium);
        preferences.SetMusicVolume(0.25f, doSave: true);

        Assert.Equal(1, changes);
        Assert.Equal("0.25", storage.GetString("MusicVolume", null));
        Restart("de-DE");
        var later = Preferences();
        Assert.Equal((Language.French, SubLanguage.Belgium, 0.25f), (later.CurrentLanguage, later.CurrentSubLanguage, later.musicVolume));
    }

    [Fact]
    public void Damaged_preferences_give_the_usual_ones()
    {
        storage.SetString("CurrentLanguage", "french");
        storage.SetString("CurrentSubLanguage", "Mars");
        storage.SetString("MusicVolume", "loud");

        Restart("fr-FR");
        var preferences = Preferences();

        Assert.Equal((Language.English, SubLanguage.None, 0.4f), (preferences.CurrentLanguage, preferences.CurrentSubLanguage, preferences.musicVolume));
    }

    [Theory]
    [InlineData(Language.French, SubLanguage.Switzerland, "fr-BE")]
    [InlineData(Language.French, SubLanguage.None, "fr-FR")]
    [InlineData(Language.Norwegian, SubLanguage.Riksmal, "nn-NO")]
    [InlineData(Language.Norwegian, SubLanguage.None, "nb-NO")]
    public void The_voice_speaks_the_regional_form(Language language, SubLanguage region, string culture) =>
        Assert.Equal(culture, GetCultureInfoFromTextMgrLanguagePair(language, region).Name);

    [Theory]
    [InlineData(Language.French, "France", "4ter")]
    [InlineData(Language.German, "America", "4bis")]
    [InlineData(Language.Danish, "Norway", "4quad")]
    [InlineData(Language.Finnish, "Finnish", "4bis")]
    [InlineData(Language.ChineseSimplified, "Chinese", "4ter")]
    public void Digits_look_as_the_country_writes_them(Language language, string font, string four)
    {
        var style = NbrAutoFont.GetFontCorrespondingToLanguage(language);

        Assert.Equal($"NumberFont/Numbers-{font}", NumberFonts.PathOf(style));
        Assert.Equal(four, NbrTexMgr.GetDictionnaryUsed()[style][4]);
    }
}
