namespace Quillfen.Tallyvale;

/// <summary>The clean digit into which the ink of one prototype bends: a stroke for each of its strokes, y downwards, at any size.</summary>
public sealed class NbrMorphLetterPto
{
    /// <summary>A point as it stands in the file.</summary>
    public sealed record MorphPoint(float x, float y)
    {
        public Vector2 ToVector2() => new(x, y);

        public static MorphPoint FromVector2(Vector2 v) => new(v.X, v.Y);

        public static List<NbrRecoPnt> LNbrRecoPntFromLPoint(List<MorphPoint> points) => points.ConvertAll(static point => new NbrRecoPnt(point.ToVector2()));
    }

    public readonly string m_Name;

    /// <summary>None when the file cannot be read.</summary>
    public readonly List<NbrRecoStrokeBase> m_LStroke = [];

    public NbrMorphLetterPto(string name)
    {
        m_Name = name;
        var path = "Morph_" + name;
        if (StrokeFile.Read<MorphPoint>(path) is { } strokes)
            m_LStroke = strokes.ConvertAll(static points => new NbrRecoStrokeBase { m_LPnt = MorphPoint.LNbrRecoPntFromLPoint(points) });
        else
            Log.Error("NbrMorph: unable to load resource " + path);
    }
}
