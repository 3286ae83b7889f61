using Newtonsoft.Json;
using Quillfen.Tallyvale.Localization;
using Vexo.Glocalization;
using Vexo.NumberSentenceToSpeech;
using Vexo.Persistence;
using Zumlo.Family;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Whoever adds a language to the game runs this until it is silent.</summary>
public sealed class LanguageTests
{
    /// <summary>To these the screens of a family speak English.</summary>
    static readonly Language[] strangersAtHome = [Language.Danish, Language.ChineseSimplified, Language.Finnish];

    public static TheoryData<Language> Languages => [.. Enum.GetValues<Language>()];

    [Theory, MemberData(nameof(Languages))]
    public void A_language_has_all_that_it_needs(Language language)
    {
        var culture = Record.Exception(() => GetExtension(language)) == null ? GetExtension(language) : "";
        Assert.True(culture != "", $"{language} lacks its culture in {nameof(TextManager)}.");

        var lacking = Needs(language, culture, culture[..2]).Where(static need => !need.IsThere).Select(static need => need.What).ToList();

        Assert.True(lacking.Count == 0, $"{language} lacks:\n{string.Join('\n', lacking)}");
    }

    [Fact]
    public void Each_flag_has_its_place_in_the_language_window()
    {
        const float left = -5.4f, right = 5.4f, top = 2.88f, bottom = -1.48f; // of the dark field in its picture
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        var texts = new TextManager(game.World.Resources);
        using var preferences = new AppPrefManager(new MemoryDataStorage(), texts);
        var page = game.Add(new LanguageWindow(preferences, texts, new NumberSentenceToSpeechPlayer(new NumberSenteceToSpeechSoundMgrBridge(), game.World.Resources)).Page("Page"));
        game.Step(2);

        foreach (var choice in page.GetAllBelow<BT_Language>())
            Assert.True(choice.m_Sprt.Bounds.Join(choice.m_LngName.Bounds) is { Min: { X: > left, Y: > bottom }, Max: { X: < right, Y: < top } }, $"{choice.m_Language}");
    }

    static IEnumerable<(string What, bool IsThere)> Needs(Language language, string culture, string code)
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find(), language: culture);
        string texts = $"text/game/Trad_{culture}.txt", accountTexts = $"text/account/Account_{culture}.txt", flag = $"Std/Flag/Flag_{culture}";
        yield return ($"content/{texts}", Exists(texts));
        yield return ($"content/{accountTexts}", Exists(accountTexts));
        yield return ($"its line in {nameof(AccountLocales)}", AccountLocales.Settings().Locales.Any(locale => locale.CultureName == culture));
        yield return ($"{flag} in content/tables/resources.tsv, and that picture", game.World.Resources.Picture(flag) != null);
        yield return ("its line in content/text/signed-in.html", Read("text/signed-in.html").Contains($" {code}: "));
        yield return ("its line in content/tables/NumberSentenceToSpeechConfig.json",
            JsonConvert.DeserializeObject<NumberSentenceToSpeechConfig>(Read("tables/NumberSentenceToSpeechConfig.json"))!.supportedLanguages.Exists(one => one.languageCode == code));
        yield return ($"the recordings of its numbers in content/speech/{code}", Directory.Exists(PathOf($"speech/{code}")));
        if (strangersAtHome.Contains(language))
            yield break;
        var atHome = Read("text/family/ZumloFamily.tsv").Split('\n')[0].Split('\t')[1..];
        yield return ("its column in content/text/family/ZumloFamily.tsv", atHome.Any(locale => locale[..2] == code));
        yield return ($"its place in {nameof(ZumloFamilySystemLocaleSelector)}", new ZumloFamilySystemLocaleSelector().GetStartupLocale(atHome)?[..2] == code);
    }

    static string PathOf(string file) => Path.Combine(ContentFolder.Find(), file);
    static bool Exists(string file) => File.Exists(PathOf(file));
    static string Read(string file) => File.ReadAllText(PathOf(file));
}
