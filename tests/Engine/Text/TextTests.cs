using SkiaSharp;

namespace Quillfen.Engine.Tests;

public class TextTests
{
    static readonly Fonts fonts = new(ContentFolder.Find());

    static TextLayout Lay(string text, float wrapWidth = 0, string? font = null) => new(new(text, font, 1, TextAlignment.Left, wrapWidth, 1), fonts);

    /// <summary>Where each line ends, read from where the characters stand.</summary>
    static string Lines(string text, float wrapWidth)
    {
        var characters = text.Where(character => character != '\n').GetEnumerator();
        var (lines, line) = ("", 0f);
        foreach (var (_, place) in Lay(text, wrapWidth).Letters)
        {
            characters.MoveNext();
            while (characters.Current == ' ' && place.Y != line && line != 0)
                characters.MoveNext(); // spaces at the end of a line are left out
            lines += place.Y != line && line != 0 ? "|" + characters.Current : characters.Current;
            line = place.Y;
        }
        return lines;
    }

    [Theory]
    [InlineData("one two three", 3.9f, "one two|three")]
    [InlineData("one\ntwo", 0, "one|two")]
    [InlineData("unbreakable", 2, "unbreakable")]
    [InlineData("十二个苹果", 3.1f, "十二个|苹果")]
    [InlineData("十二个。苹果", 3.1f, "十二|个。苹|果")] // a full stop never begins a line
    [InlineData("十二「个苹果", 3.1f, "十二|「个苹|果")] // an opening bracket never ends one
    public void A_line_is_broken_where_its_language_allows(string text, float width, string lines) => Assert.Equal(lines, Lines(text, width));

    [Theory]
    [InlineData("Ana דן בן!", "Ana ןב ןד!")]
    [InlineData("דן 12", "12 ןד")] // a number is read from the left
    [InlineData("\u05D2\u05DF \u0661\u0662", "\u0661\u0662 \u05DF\u05D2")] // also in its own digits
    [InlineData("\u05D2\u05DF (12)!", "(12) \u05DF\u05D2!")] // brackets hold what they held
    [InlineData("(\u05D2\u05DF) 1", "(\u05DF\u05D2) 1")]
    public void Hebrew_and_arabic_names_are_read_from_the_right(string name, string fromTheLeft)
    {
        Assert.Equal(fromTheLeft, string.Concat(Lay(name).Letters.Select(static placed => Seen(placed.Letter))));

        static string Seen(Letter letter) => letter is { Character.Value: '(' or ')', Glyph: { Shape: { } shape, Ink: var ink } }
            ? shape.Contains(ink.Left + 1, ink.MidY) ? "(" : ")" : letter.Character.ToString();
    }

    [Theory]
    [InlineData("محمد", 4, "each letter reaches the next one")]
    [InlineData("مُحَمَّد", 4, "also past marks")]
    [InlineData("لا", 1, "two letters become one")]
    [InlineData("प्रि", 1, "a sign stands before its letter, and two letters share a stem")]
    [InlineData("นี้", 1, "marks stand one above the other")]
    [InlineData("கொ", 1, "a sign stands on both sides")]
    [InlineData("ខ្មែ", 1, "a letter stands below another")]
    public void Letters_that_depend_on_each_other_are_drawn_together(string word, int shapes, string why)
    {
        Assert.SkipWhen(SKFontManager.Default.MatchCharacter(word[0]) == null, "This computer has no font for it.");
        var letters = Lay(word).Letters;

        Assert.True(shapes == letters.Count(static placed => placed.Letter.Glyph.Shape != null), why);
        Assert.NotEqual(Lay(word[..1]).Letters[0].Letter.Glyph.Ink, letters.First(placed => placed.Letter.Character.Value == word[0]).Letter.Glyph.Ink);
    }

    [Fact]
    public void A_text_is_as_large_as_its_longest_line_and_all_its_lines()
    {
        var (one, two) = (Lay("apples").Size, Lay("apples\npie").Size);
        Assert.Equal(one.X, two.X);
        Assert.Equal(2 * one.Y, two.Y, 0.001f);
        Assert.Equal(Lay("a").Size.X + Lay("b").Size.X, Lay("ab").Size.X, 0.001f);
    }

    [Theory]
    [InlineData("a<b>b<size=200>c</size></b>d", true, "a1 b1! c2! d1")]
    [InlineData("<size=43,2>a</size></size></b><i", true, "a0.432 <1 i1")]
    [InlineData("<b>", false, "<1 b1 >1")]
    public void Tags_count_only_in_markup(string text, bool isMarkup, string letters)
    {
        Assert.Equal(letters, string.Join(' ', Read(text).Select(static letter => FormattableString.Invariant($"{letter.Character}{letter.Size}{(letter.IsBold ? "!" : "")}"))));
        Assert.Equal(new TextMesh(text) { IsMarkup = isMarkup }.PlainText, string.Concat(Read(text).Select(static letter => letter.Character)));

        IEnumerable<Letter> Read(string text) => new TextLayout(new(text, null, 1, TextAlignment.Left, 0, 1, isMarkup), fonts).Letters.Select(static placed => placed.Letter);
    }

    [Fact]
    public void A_line_is_as_high_as_its_largest_letters_and_they_shrink_with_the_rest()
    {
        var layout = new TextLayout(new("a<size=200>b</size>\nc", null, 1, TextAlignment.Left, 0, 1, IsMarkup: true, Shrink: 0.5f), fonts);

        Assert.Equal([0.5f, 1, 0.5f], layout.Letters.Select(static placed => placed.Letter.Size));
        Assert.Equal(layout.Letters[0].Place.Y, layout.Letters[1].Place.Y);
        Assert.Equal(1.5f * TextLayout.LineHeight, layout.Size.Y, 0.001f);
    }

    [Fact]
    public void A_pen_font_gives_its_own_characters_and_leaves_the_rest_to_the_usual_fonts()
    {
        fonts.Add("pen", new(0.1f, new Dictionary<char, PenGlyph> { ['1'] = new([[new(0.2f, 0), new(0.2f, 1)]], 0.4f) }));

        var one = Lay("1", font: "pen").Letters[0].Letter.Glyph;
        Assert.Equal(0.4f * Fonts.DigitHeight, one.Advance, 0.001f);
        Assert.Equal(1.1f * Fonts.DigitHeight * Glyph.Detail, one.Ink.Height, 1);
        Assert.Same(Lay("a").Letters[0].Letter.Glyph.Shape?.GetType(), Lay("a", font: "pen").Letters[0].Letter.Glyph.Shape?.GetType());
        Assert.Equal(Lay("a").Size, Lay("a", font: "pen").Size);
    }

    [Theory]
    [InlineData(0.7f, 0, -1)] // a 9
    [InlineData(0.3f, 1, -1)] // a 6
    [InlineData(0.3f, 1, 1)]
    public void A_rim_leaves_a_loop_open_whichever_way_its_stroke_crosses_itself(float loopHeight, float end, int turn)
    {
        var middle = new Vector2(0.4f, loopHeight);
        var loop = Enumerable.Range(-2 * turn, 41).Select(i => MathF.SinCos(turn * i * MathF.Tau / 40)).Select(point => middle + 0.3f * new Vector2(point.Cos, point.Sin));
        fonts.Add("loop", new(0.17f, new Dictionary<char, PenGlyph> { ['9'] = new([[.. loop, new(0.7f, end)]], 0.8f) }));
        var layout = Lay("9", font: "loop");
        using var bitmap = new SKBitmap(100, 100);
        using var canvas = new SKCanvas(bitmap);
        var hole = layout.Letters[0].Place + new Vector2(middle.X, -middle.Y) * Fonts.DigitHeight;
        canvas.Translate(50, 50);
        canvas.Scale(60);
        canvas.Translate(-hole.X, -hole.Y);

        new TextPicture(layout, new(Colour.White, Colour.Black, 0.03f)).Draw(canvas);

        Assert.Equal((0, 255), (bitmap.GetPixel(50, 50).Alpha, bitmap.GetPixel(50 - (int)(0.3f * Fonts.DigitHeight * 60), 50).Alpha));
    }
}
