using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Writes digits as a child with a mouse would: leaning, wobbly, at an uneven pace, in whole pixels, and never twice the same.</summary>
sealed class ChildsHand(Resources resources, int seed = 1)
{
    public static readonly string[] Glyphs = ["0", "1", "1bis", "2quad", "3", "4bis", "4ter", "4quad", "5", "6", "7", "7bis", "8", "9", "9bis"];

    readonly Random random = new(seed);

    /// <summary>The least distance between two points, in pixels. A digit is about 250 high.</summary>
    public float Step { get; init; } = 20;

    /// <summary>0 copies the shape exactly.</summary>
    public float Sloppiness { get; init; } = 1;

    public List<List<Vector2>> Write(string glyph) => Copy("RecoNumber/Lines/" + glyph);

    /// <summary>The strokes of a resource, y upwards.</summary>
    public List<List<Vector2>> Copy(string path)
    {
        var (slant, width) = (Stray(0.15f), 1 + Stray(0.2f));
        var phase = new Vector2(Stray(100), Stray(100));
        return DigitStrokes.Read(resources.Text(path)!, spacing: 1).ConvertAll(stroke =>
        {
            var miss = new Vector2(Stray(5), Stray(5));
            return Record(stroke.ConvertAll(point => new Vector2(point.X * width - point.Y * slant, -point.Y) + miss + Wobble(point + phase)));
        });
    }

    /// <summary>To and fro over one spot.</summary>
    public List<List<Vector2>> Scribble(int turns)
    {
        List<Vector2> way = [default];
        for (var turn = 0; turn < turns; turn++)
        {
            var (from, to) = (way[^1], new Vector2(turn % 2 == 0 ? 200 : 0, 0) + new Vector2(Stray(60), Stray(125)));
            way.AddRange(Enumerable.Range(1, 200).Select(i => Vector2.Lerp(from, to, i / 200f)));
        }
        return [Record(way)];
    }

    List<Vector2> Record(List<Vector2> way)
    {
        List<Vector2> points = [];
        var step = 0f;
        foreach (var place in way)
            if (points.Count == 0 || Vector2.Distance(place, points[^1]) > step)
            {
                points.Add(Vector2.Round(place));
                step = Step * (1.3f + Stray(0.3f));
            }
        return points;
    }

    Vector2 Wobble(Vector2 at) => 3 * Sloppiness * new Vector2(MathF.Sin(at.Y / 29 + at.X / 53), MathF.Sin(at.X / 31 - at.Y / 47));

    float Stray(float atMost) => Sloppiness * atMost * (2 * random.NextSingle() - 1);
}
