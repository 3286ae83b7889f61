using Newtonsoft.Json;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>
/// A digit, or a whole number, as a child traces it: strokes in writing order, in letter units around the origin.
/// A running index counts the points of all strokes, one after the other.
/// </summary>
public sealed partial class NbrDrawLetter
{
    public const float UsualSpacing = 0.05f;

    /// <summary>Pixels of a template, and of the pictures that go with it, in one letter unit.</summary>
    public const float PixelsPerUnit = 350;

    const string Folder = "RecoNumber/Lines";

    static readonly Vector2 templateCentre = new(128, 158);

    public float m_LengthBetweenPoints = UsualSpacing, m_LengthBetweenPointsTutor = UsualSpacing;

    /// <summary>A glyph such as "4bis", which begins with its digit, or a whole number.</summary>
    public string m_Name = "";

    public int m_NbLetter = 1;
    public readonly List<Stroke> m_LStroke = [];

    /// <summary>The folder below which saved templates lie, each under its resource path.</summary>
    public static string SavedResources => Path.Combine(World.Current.Application.DataFolder, "Resources");

    public float LengthBetweenPointsTutor => m_LengthBetweenPointsTutor;

    public static Vector2 PntInfoToWorld(Vector2 pixel) => (pixel - templateCentre) / new Vector2(PixelsPerUnit, -PixelsPerUnit);
    public static Vector2 WorldToPntInfo(Vector2 point) => point * new Vector2(PixelsPerUnit, -PixelsPerUnit) + templateCentre;
    public static List<Vector2> LPntInfoToWorld(List<Vector2> pixels) => pixels.ConvertAll(PntInfoToWorld);

    /// <summary>Takes the strokes of the template of its name. False, and no strokes, when that is missing or damaged.</summary>
    public bool LoadLPnt()
    {
        m_LStroke.Clear();
        if (StrokeFile.Read<Point>($"{Folder}/{m_Name}") is not { } template)
            return false;
        var colour = m_Name[0] == '0' ? Colour.Black : NuboMgr.GetNuboColor(m_Name[0] - '0');
        foreach (var points in template)
        {
            var stroke = new Stroke { m_LPntFrame = LPntInfoToWorld(Point.LVecFromLPoint(points)), m_Color = colour };
            stroke.ComputeSpline(m_LengthBetweenPoints, m_LengthBetweenPointsTutor);
            m_LStroke.Add(stroke);
        }
        return true;
    }

    /// <summary>For whoever draws a new glyph: writes the key points as they stand into the data folder.</summary>
    public void SaveLPnt()
    {
        var text = JsonConvert.SerializeObject(m_LStroke.ConvertAll(static stroke => Point.LPointFromLVec(stroke.m_LPntFrame)));
        new SafeFile(Path.Combine(SavedResources, Folder, $"{m_Name}.txt")).Write(file => file.Write(text));
    }

    public void AddPnt(Vector2 point, int stroke)
    {
        while (m_LStroke.Count <= stroke)
            m_LStroke.Add(new());
        m_LStroke[stroke].m_LPntFrame.Add(point);
        m_LStroke[stroke].ComputeSpline(m_LengthBetweenPoints, m_LengthBetweenPointsTutor);
    }

    /// <summary>Puts a moved copy of another letter before this one.</summary>
    public void Concat(NbrDrawLetter other, Vector2 offset)
    {
        m_LStroke.InsertRange(0, other.m_LStroke.ConvertAll(stroke => stroke.Copy(offset)));
        m_NbLetter += other.m_NbLetter;
    }

    public void ClearLStroke()
    {
        m_LStroke.Clear();
        m_NbLetter = 1;
    }

    public void SetLengthBetweenPoint(float spacing, float tutorSpacing) => (m_LengthBetweenPoints, m_LengthBetweenPointsTutor) = (spacing, tutorSpacing);

    public void SetAllStrokeColor(Colour colour)
    {
        foreach (var stroke in m_LStroke)
            stroke.m_Color = colour;
    }

    public void SetAllTutorColor(Colour colour) => SetAllStrokeColor(colour);
    public Colour GetStrokeColor(int stroke) => m_LStroke[stroke].m_Color;
    public Colour GetTutorColor(int stroke) => GetStrokeColor(stroke);

    public int GetNbLetter() => m_NbLetter;
    public int GetNbStroke() => m_LStroke.Count;
    public int GetNbSplinePntInStroke(int stroke) => m_LStroke[stroke].m_LPntSpline.Count;
    public int GetNbTutorPntInStroke(int stroke) => m_LStroke[stroke].m_LPntTutor.Count;
    public int GetNbSplinePnt() => m_LStroke.Sum(static stroke => stroke.m_LPntSpline.Count);
    public int GetNbTutorPnt() => m_LStroke.Sum(static stroke => stroke.m_LPntTutor.Count);

    public Stroke GetStroke(int stroke) => m_LStroke[stroke];
    public Vector2 GetSplinePntInStroke(int stroke, int index) => m_LStroke[stroke].m_LPntSpline[index];
    public Vector2 GetTutorPntInStroke(int stroke, int index) => m_LStroke[stroke].m_LPntTutor[index];

    // Where there is no such point, these give the origin and no colour.
    public Vector2 GetFirstSplinePnt(out Colour colour) => PointOf(0, 0, ForFinger, out colour);
    public Vector2 GetFirstTutorPnt(out Colour colour) => PointOf(0, 0, ForTutor, out colour);

    /// <summary>Past the end it stays on the last point.</summary>
    public Vector2 GetSplinePnt(int index, out Colour colour)
    {
        if (index < 0)
            BugFix.Report($"The letter {m_Name} has no point {index}.");
        var stroke = Locate(ref index, ForFinger);
        if (stroke < 0 && index >= 0 && m_LStroke.Count > 0)
            (stroke, index) = (m_LStroke.Count - 1, m_LStroke[^1].m_LPntSpline.Count - 1);
        return PointOf(stroke, index, ForFinger, out colour);
    }

    public Vector2 GetTutorPnt(int index, out Colour colour) => PointOf(Locate(ref index, ForTutor), index, ForTutor, out colour);

    /// <summary>The stroke that holds the finger's point of this running index, or -1.</summary>
    public int GetStrokeNum(int index) => Locate(ref index, ForFinger);

    static List<Vector2> ForFinger(Stroke stroke) => stroke.m_LPntSpline;
    static List<Vector2> ForTutor(Stroke stroke) => stroke.m_LPntTutor;

    /// <summary>Finds the stroke of a running index, which becomes the index within that stroke.</summary>
    int Locate(ref int index, Func<Stroke, List<Vector2>> line)
    {
        for (var stroke = 0; stroke < m_LStroke.Count && index >= 0; stroke++)
        {
            var count = line(m_LStroke[stroke]).Count;
            if (index < count)
                return stroke;
            index -= count;
        }
        return -1;
    }

    Vector2 PointOf(int stroke, int index, Func<Stroke, List<Vector2>> line, out Colour colour)
    {
        var exists = stroke >= 0 && stroke < m_LStroke.Count && index >= 0 && index < line(m_LStroke[stroke]).Count;
        colour = exists ? m_LStroke[stroke].m_Color : default;
        return exists ? line(m_LStroke[stroke])[index] : default;
    }
}
