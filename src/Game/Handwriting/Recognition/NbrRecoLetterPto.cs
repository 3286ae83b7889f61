namespace Quillfen.Tallyvale;

/// <summary>A prototype: one way to write one digit, as a few lines, curves and loops and how they lie to each other.</summary>
public sealed class NbrRecoLetterPto
{
    /// <summary>How the name of a mirrored digit ends.</summary>
    public const string MirrorMark = "Inv";

    // A prototype is drawn with a ruler: its lines meet, or they do not.
    const float SameDistance = 0.05f;

    /// <summary>The digit, then a number for each further way to write it: "4", "42", "42Inv".</summary>
    public readonly string m_Name;

    /// <summary>The curves come first.</summary>
    public readonly List<NbrRecoStrokeBase> m_LStroke;

    public readonly List<List<NbrRecoRelation?>> m_LLStrokeLink;
    public bool m_IsInverted;

    public NbrRecoLetterPto(string name, NbrRecoStrokeBase[] strokes)
    {
        m_Name = name;
        m_LStroke = [.. strokes.OfType<NbrRecoStrokeCurve>(), .. strokes.Where(static stroke => stroke is not NbrRecoStrokeCurve)];
        NbrRecoRelationFunc.SetDistEquality(SameDistance);
        m_LLStrokeLink = NbrRecoRelationFunc.ComputeStrokeRelation(m_LStroke);
    }

    public int GetNum() => m_Name.Length == 0 ? -1 : m_Name[0] - '0';
}
