using System.Text;
using System.Text.RegularExpressions;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Tools;
using SkiaSharp;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A text that is written in one language is written in all, with the same places to fill in.</summary>
public sealed partial class TextContentTests
{
    static string Content(params string[] path) => Path.Combine([ContentFolder.Find(), .. path]);

    [GeneratedRegex(@"\{\d+[^}]*\}")]
    private static partial Regex Argument();

    /// <summary>The keys in their order, each with the arguments of its text.</summary>
    static string[] Outline(IEnumerable<KeyValuePair<string, string>> texts) =>
        [.. texts.Select(static text => $"{text.Key} {string.Join(' ', Argument().Matches(text.Value).Select(static one => one.Value).Distinct().Order(StringComparer.Ordinal))}")];

    [Theory]
    [InlineData("game", "Trad")]
    [InlineData("account", "Account")]
    public void All_languages_have_the_same_keys_and_arguments(string folder, string name)
    {
        var english = Outline(TranslationParser.parse(File.ReadAllText(Content("text", folder, $"{name}_en-US.txt"))));
        foreach (var language in Enum.GetValues<TextManager.Language>())
        {
            var file = $"{name}_{TextManager.GetExtension(language)}.txt";
            var texts = TranslationParser.parse(File.ReadAllText(Content("text", folder, file)));
            Assert.True(english.SequenceEqual(Outline(texts)), $"{file} differs from English: {string.Join(", ", Outline(texts).Except(english).Concat(english.Except(Outline(texts))))}");
            Assert.DoesNotContain(texts.Values, string.IsNullOrWhiteSpace);
        }
    }

    [Fact]
    public void Every_row_of_the_family_texts_is_complete()
    {
        var rows = File.ReadLines(Content("text", "family", "ZumloFamily.tsv")).Select(static line => line.Split('\t')).ToList();
        foreach (var row in rows.Skip(1))
        {
            Assert.Equal(rows[0].Length, row.Length);
            Assert.All(row, static text => Assert.False(string.IsNullOrWhiteSpace(text)));
            Assert.Single(row.Skip(1).Select(text => Outline([new(row[0], text)])[0]).Distinct());
        }
    }

    [Fact]
    public void The_font_of_the_content_has_every_letter_of_the_latin_languages()
    {
        using var font = new SKFont(SKTypeface.FromFile(Content("fonts", "Quicksand-Bold.ttf")));
        var missing = Directory.EnumerateFiles(Content("text"), "*_*.txt", SearchOption.AllDirectories)
            .Where(static file => Path.GetFileNameWithoutExtension(file)[^5..] is not ("ja-JP" or "zh-CN"))
            .SelectMany(static file => TranslationParser.parse(File.ReadAllText(file)).Select(text => (File: Path.GetFileName(file), text.Key, text.Value)))
            .Where(text => text.Value.EnumerateRunes().Any(character => !Rune.IsControl(character) && !font.ContainsGlyph(character.Value)));

        Assert.Empty(missing);
    }

    [Fact]
    public void The_page_after_a_sign_in_speaks_every_language_of_accounts_and_families()
    {
        var page = File.ReadAllText(Content("text", "signed-in.html"));
        var family = File.ReadLines(Content("text", "family", "ZumloFamily.tsv")).First().Split('\t').Skip(1);
        Assert.All(Enum.GetValues<TextManager.Language>().Select(static language => TextManager.GetExtension(language)).Concat(family),
            culture => Assert.Contains($" {culture[..2]}: ", page));
    }

    [Fact]
    public void The_pictures_of_the_digits_show_their_strokes()
    {
        foreach (var file in Directory.EnumerateFiles(Content("strokes"), "*.json"))
        {
            var name = Path.GetFileNameWithoutExtension(file);
            Assert.Equal(DigitPicture.Draw(name, File.ReadAllText(file)), File.ReadAllText(Content("art", "screens", "digits", name + ".svg")));
        }
    }
}
