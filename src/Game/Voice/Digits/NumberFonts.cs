using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>Makes the number font of the present language from the strokes of its digits, and lets all other letters follow the language too.</summary>
public sealed class NumberFonts(World world, AppPrefManager preferences) : IInitializable
{
    // As shares of a digit's height. The gap keeps the rims apart even in small numbers.
    const float PenWidth = 0.17f, Gap = 0.2f;

    const float Scale = (1 - PenWidth) / (DigitStrokes.Bottom - DigitStrokes.Top), Spacing = 3;

    readonly HashSet<Language> drawn = [];

    public static string PathOf(Language style) => "NumberFont/Numbers-" + style switch
    {
        Language.French => "France",
        Language.Norwegian => "Norway",
        Language.Finnish => "Finnish",
        Language.ChineseSimplified => "Chinese",
        _ => "America",
    };

    public void Initialize()
    {
        preferences.onLanguageChanged += FollowLanguage;
        FollowLanguage();
    }

    void FollowLanguage()
    {
        // Chinese and Japanese share letters, but do not draw them alike.
        world.Fonts.Language = GetExtension(preferences.CurrentLanguage)[..2];

        var style = NbrAutoFont.GetFontCorrespondingToLanguage(preferences.CurrentLanguage);
        if (!drawn.Add(style))
            return;
        var glyphs = NbrTexMgr.GetDictionnaryUsed()[style];
        world.Fonts.Add(PathOf(style), new(PenWidth, Enumerable.Range(0, 10).ToDictionary(static digit => (char)('0' + digit), digit => Draw(glyphs[digit]))));
    }

    PenGlyph Draw(string name)
    {
        var path = $"RecoNumber/Lines/{name}";
        var strokes = DigitStrokes.Read(world.Resources.Text(path) ?? throw new InvalidOperationException($"The strokes {path} are missing."), Spacing);
        var left = strokes.Min(static stroke => stroke.Min(static point => point.X));
        var right = strokes.Max(static stroke => stroke.Max(static point => point.X));
        return new(
            [.. strokes.Select(stroke => stroke.Select(point => new Vector2(
                (point.X - left) * Scale + (PenWidth + Gap) / 2,
                (DigitStrokes.Bottom - point.Y) * Scale + PenWidth / 2)).ToArray())],
            (right - left) * Scale + PenWidth + Gap);
    }
}
