using Newtonsoft.Json;
using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>
/// The strokes that a digit is written with. What a child traces, reads on a card and sees in a number is made from them,
/// so that it is always the very shape that was taught.
/// </summary>
public static class DigitStrokes
{
    /// <summary>The first and the last line of a digit's skeleton, in a field where y points down.</summary>
    public const float Top = 34, Bottom = 283;

    const float SharpTurn = 0.1f; // cosine

    /// <summary>Smooth lines through the points of a glyph such as "4bis", from the text of its resource.</summary>
    public static List<List<Vector2>> Read(string json, float spacing) =>
        [.. JsonConvert.DeserializeObject<Vector2[][]>(json)!.Select(stroke => Smooth(stroke, spacing))];

    /// <summary>One smooth line; a sharp turn stays a corner.</summary>
    static List<Vector2> Smooth(Vector2[] points, float spacing)
    {
        var line = new List<Vector2>();
        var piece = new List<Vector2> { points[0] };
        for (var i = 1; i < points.Length; i++)
        {
            piece.Add(points[i]);
            if (i < points.Length - 1 && Vector2.Dot(Vector2.Normalize(points[i] - points[i - 1]), Vector2.Normalize(points[i + 1] - points[i])) >= SharpTurn)
                continue;
            line.AddRange(SplineUtil.CreateSpline(piece, spacing));
            piece = [points[i]];
        }
        return line;
    }
}
