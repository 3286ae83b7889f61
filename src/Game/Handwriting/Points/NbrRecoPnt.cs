namespace Quillfen.Tallyvale;

/// <summary>
/// A point of a drawing. It is an object and no value: a stroke and every line, curve and loop found in it hold the very same points,
/// and that is how one knows which ink they explain.
/// </summary>
public sealed class NbrRecoPnt(Vector2 v) : IVec2
{
    public Vector2 m_Pnt = v;

    /// <summary>Set only while the covered ink is being measured.</summary>
    public bool m_Used;

    public NbrRecoPnt() : this(Vector2.Zero) { }

    public NbrRecoPnt(float x, float y) : this(new Vector2(x, y)) { }

    public Vector2 Vec2
    {
        get => m_Pnt;
        set => m_Pnt = value;
    }

    public static implicit operator NbrRecoPnt(Vector2 v) => new(v);
    public static implicit operator Vector2(NbrRecoPnt point) => point.m_Pnt;
    public static implicit operator Vector3(NbrRecoPnt point) => new(point.m_Pnt, 0);

    public static NbrRecoPnt LPntConverter(Vector2 v) => new(v);
    public static Vector2 LPntConverter(NbrRecoPnt point) => point.m_Pnt;

    public static List<NbrRecoPnt> LLPntConverter(List<Vector2> stroke) => stroke.ConvertAll(GetLV2ToPnt());
    public static List<Vector2> LLPntConverter(List<NbrRecoPnt> stroke) => stroke.ConvertAll(GetLPntToV2());

    public static Converter<Vector2, NbrRecoPnt> GetLV2ToPnt() => LPntConverter;
    public static Converter<NbrRecoPnt, Vector2> GetLPntToV2() => LPntConverter;
    public static Converter<List<Vector2>, List<NbrRecoPnt>> GetLLV2ToPnt() => LLPntConverter;
    public static Converter<List<NbrRecoPnt>, List<Vector2>> GetLLPntToV2() => LLPntConverter;
}
