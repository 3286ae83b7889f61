using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>
/// A font of pen strokes instead of a font file: digits in the very shape in which one writes them.
/// Other characters come from the usual fonts.
/// </summary>
/// <param name="PenWidth">Width of the round pen; 1 is the height of a digit.</param>
public sealed record PenFont(float PenWidth, IReadOnlyDictionary<char, PenGlyph> Glyphs);

/// <summary>
/// The strokes of a character. Its lower left corner is (0, 0), y points up, and 1 is the height of a digit.
/// </summary>
/// <param name="Strokes">The points of each stroke, close enough to look round.</param>
/// <param name="Width">How far the next character stands away.</param>
public sealed record PenGlyph(IReadOnlyList<IReadOnlyList<Vector2>> Strokes, float Width)
{
    internal Glyph ToGlyph(float penWidth)
    {
        const float size = Fonts.DigitHeight * Glyph.Detail;
        using var ways = new SKPathBuilder();
        foreach (var stroke in Strokes)
            ways.AddPoly([.. stroke.Select(static point => new SKPoint(point.X * size, -point.Y * size))], close: false);
        using var way = ways.Detach();
        using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = penWidth * size, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        // In one piece: where the outline crosses itself, a hair would shine through. By winding: a rim would else fill the loops of 6 and 9.
        return new(pen.GetFillPath(way)?.Simplify()?.ToWinding(), Width * size);
    }
}
