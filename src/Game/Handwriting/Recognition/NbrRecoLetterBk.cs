using static Quillfen.Tallyvale.NbrRecoStrokeLine.Position;

namespace Quillfen.Tallyvale;

/// <summary>All the ways to write a digit that the recogniser knows, and the mirror images that children often write.</summary>
public sealed class NbrRecoLetterBk
{
    /// <summary>The bank that everyone reads; the first recogniser fills it.</summary>
    public static NbrRecoLetterBk? Inst;

    /// <summary>Of two prototypes that fit equally well, the earlier one wins.</summary>
    public readonly List<NbrRecoLetterPto> m_LLetter = [];

    public void Init()
    {
        if (Inst != null)
            return;
        CreateBk();
        Inst = this;
    }

    /// <summary>Digits stand on y = 0 and are 1.5 high. The angles of a curve say where it opens: 180 is to the left.</summary>
    public void CreateBk()
    {
        CreateLetter("0", Loop(0, 0.75f, 0.6f));

        AlsoMirrored("1", Line(0, 0, 0, 1.5f), Line(0, 1.5f, -0.3f, 1.1f));
        CreateLetter("12", Line(0, 0, 0, 1.5f));

        // With a sharp foot, a curl at the top, a round foot, a curl at the foot.
        CreateLetter("2", Curve(0, 1, 150, 270), Line(-0.5f, 0, 0.5f, 0), Line(-0.5f, 0, 0, 0.5f));
        CreateLetter("22", Line(-0.5f, 0, 0.5f, 0, Outside), Line(-0.5f, 0, 0, 0.5f, InAndOut), Loop(0, 1, 0.3f));
        CreateLetter("23", Curve(0.3f, 0.3f, 0, 90), Curve(0, 1, 150, 280));
        CreateLetter("24", Curve(0.1f, 0, 0, 160), Curve(0, 1, 150, 280), Loop(-0.5f, 0, 0.2f));

        // With a sharp and with a round waist.
        AlsoMirrored("3", Curve(0.2f, 0.4f, 100, 225), Curve(0.2f, 1.1f, 135, 285));
        AlsoMirrored("32", Curve(0.2f, 0.4f, 100, 225), Curve(0.2f, 1.1f, 135, 279), Curve(0.2f, 0.75f, -60, 60));

        // Upright, closed, leaning, with the stem under the bar's end, with a round corner, closed with long ends.
        AlsoMirrored("4", Line(-0.5f, 1.5f, -0.5f, 0.62f), Line(-0.5f, 0.62f, 0.5f, 0.62f), Loose(Line(0.25f, 1.25f, 0.25f, 0)));
        AlsoMirrored("42", Loop(0, 0.7f, 0.4f), Slant(-0.5f, 0.5f, 0.25f, 1.5f, Inside), Line(0.25f, 1.5f, 0.25f, 0, InAndOut), Line(-0.5f, 0.5f, 0.5f, 0.5f, InAndOut));
        AlsoMirrored("43", Slant(-0.5f, 0.5f, 0, 1.5f), Loose(Line(0, 0.75f, 0, 0)), Line(-0.5f, 0.5f, 0.5f, 0.5f));
        AlsoMirrored("45", Slant(-0.5f, 0.5f, 0, 1.5f), Loose(Line(0.25f, 0.5f, 0.125f, 0)), Line(-0.5f, 0.5f, 0.25f, 0.5f));
        AlsoMirrored("46", Curve(-0.3f, 0.8f, 0, 90), Slant(-0.35f, 0.6f, 0, 1.5f), Loose(Line(0.25f, 0.8f, 0.25f, 0)));
        AlsoMirrored("47", Loop(0, 0.7f, 0.4f), Slant(-0.5f, 0.5f, 0.25f, 1.5f, Inside), Line(0.25f, 1.5f, 0.25f, -0.5f, InAndOut), Line(-0.5f, 0.5f, 0.75f, 0.5f, InAndOut));

        // With a straight and with a round neck.
        CreateLetter("5", Curve(0, 0.5f, 135, 225), Line(-0.5f, 1.5f, 0.5f, 1.5f), Line(-0.5f, 1.5f, -0.5f, 1));
        CreateLetter("52", Curve(0, 1, -60, 45), Curve(0, 0.5f, 120, 225), Line(-0.4f, 1.5f, 0.4f, 1.5f));

        AlsoMirrored("6", Curve(0, 1.1f, -90, 0), Loop(0, 0.35f, 0.3f));
        AlsoMirrored("62", Loop(0, 0.35f, 0.3f), Slant(-0.3f, 0.65f, 0.2f, 1.5f, Outside));

        AlsoMirrored("7", Line(-0.3f, 0, 0.3f, 1.5f), Line(-0.3f, 1.5f, 0.3f, 1.5f));
        AlsoMirrored("72", Line(-0.2f, 0, 0.3f, 1.5f), Line(-0.3f, 1.5f, 0.3f, 1.5f), Line(-0.2f, 0.75f, 0.45f, 0.75f));

        CreateLetter("8", Loop(0, 0.35f, 0.3f), Loop(0, 1.15f, 0.3f));

        // A 9 with a straight tail must not have the slant and the bar of a closed 4.
        AlsoMirrored("9", Curve(0.2f, 0.35f, 90, 180), Loop(0, 1.15f, 0.3f));
        AlsoMirrored("92", Loop(0, 1.15f, 0.3f), Line(0.3f, 1.15f, 0.15f, 0.2f, InAndOut),
            Without(Slant(-0.35f, 0.95f, 0.175f, 1.5725f, Inside)), Without(Line(-0.35f, 0.95f, 0.4f, 0.95f, InAndOut)));
    }

    public NbrRecoLetterPto CreateLetter(string name, params NbrRecoStrokeBase[] strokes)
    {
        var letter = new NbrRecoLetterPto(name, strokes);
        m_LLetter.Add(letter);
        return letter;
    }

    public NbrRecoLetterPto CreateInvertedLetter(NbrRecoLetterPto letter)
    {
        var mirrored = CreateLetter(letter.m_Name + NbrRecoLetterPto.MirrorMark, ComputeInvertStrokes(letter.m_LStroke));
        mirrored.m_IsInverted = true;
        return mirrored;
    }

    static NbrRecoStrokeBase[] ComputeInvertStrokes(List<NbrRecoStrokeBase> strokes) => [.. strokes.Select(static stroke => stroke.CreateInvertHorizontal()!)];

    void AlsoMirrored(string name, params NbrRecoStrokeBase[] strokes) => CreateInvertedLetter(CreateLetter(name, strokes));

    static NbrRecoStrokeLoop Loop(float x, float y, float radius) => new(x, y, radius);

    static NbrRecoStrokeCurve Curve(float x, float y, float opensFrom, float opensTo) => new(x, y, opensFrom, opensTo);

    static NbrRecoStrokeLine Line(float x1, float y1, float x2, float y2, NbrRecoStrokeLine.Position onLoop = None) => new(x1, y1, x2, y2, posOnLoop: onLoop);

    /// <summary>A line that each hand leans in its own way.</summary>
    static NbrRecoStrokeLine Slant(float x1, float y1, float x2, float y2, NbrRecoStrokeLine.Position onLoop = None) =>
        new(x1, y1, x2, y2, posOnLoop: onLoop, angleTolerance: 45);

    /// <summary>It may cross the other lines anywhere, or not at all.</summary>
    static NbrRecoStrokeLine Loose(NbrRecoStrokeLine line)
    {
        line.m_TestTheRelations = false;
        return line;
    }

    static NbrRecoStrokeLine Without(NbrRecoStrokeLine line)
    {
        line.m_IsNegated = true;
        return line;
    }
}
