namespace Quillfen.Tallyvale.Tests;

/// <summary>Drawings made with a ruler, y upwards.</summary>
static class Sketch
{
    /// <summary>A stroke through corners given as x, y, x, y, in ten steps from each to the next.</summary>
    public static List<Vector2> Through(params float[] corners)
    {
        List<Vector2> stroke = [new(corners[0], corners[1])];
        for (var i = 2; i < corners.Length; i += 2)
        {
            var (from, to) = (stroke[^1], new Vector2(corners[i], corners[i + 1]));
            stroke.AddRange(Enumerable.Range(1, 10).Select(step => from + (to - from) * (step / 10f)));
        }
        return stroke;
    }

    public static List<Vector2> Curve(float from, float to, int points, Func<float, Vector2> at) =>
        [.. Enumerable.Range(0, points).Select(i => at(from + (to - from) * i / (points - 1)))];

    public static List<Vector2> Eight() => Curve(0, MathF.Tau, 41, static t => new(0.45f * MathF.Sin(2 * t), 0.75f + 0.75f * MathF.Cos(t)));

    public static List<List<Vector2>> Mirrored(this List<List<Vector2>> drawing) => drawing.ConvertAll(static stroke => stroke.ConvertAll(static p => p with { X = -p.X }));

    /// <summary>The name of the prototype that a copy of the drawing is read as.</summary>
    public static string? Read(this NbrRecoMgr reco, List<List<Vector2>> drawing)
    {
        drawing = drawing.ConvertAll(static stroke => stroke.ToList());
        LLPntUtil.ResizeAndCenterLLP(drawing, NbrRecoMgr.DrawingSize);
        reco.AnalyseLLPnt(drawing);
        return reco.Winner?.m_Name;
    }
}
