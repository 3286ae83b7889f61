using Newtonsoft.Json;

namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>
/// The strokes that a digit is written with. What a child traces, reads on a card and sees in a number is made from them,
/// so that it is always the very shape that was taught.
/// </summary>
public static class DigitStrokes
{
    /// <summary>The first and the last line of a digit's skeleton, in a field where y points down.</summary>
    public const float Top = 34, Bottom = 283;

    /// <summary>Smooth lines through the points of a glyph such as "4bis", from the text of its resource.</summary>
    public static List<List<Vector2>> Read(string json, float spacing) =>
        [.. JsonConvert.DeserializeObject<List<List<Vector2>>>(json)!.Select(stroke => NbrDrawLetter.Stroke.Smooth(stroke, spacing))];
}
