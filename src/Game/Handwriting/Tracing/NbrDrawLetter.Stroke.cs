using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

public sealed partial class NbrDrawLetter
{
    /// <summary>A point as the files of strokes have it.</summary>
    public sealed class Point
    {
        public float x, y;

        public Vector2 ToVector2() => new(x, y);

        public static Point FromVector2(Vector2 point) => new() { x = point.X, y = point.Y };
        public static List<Point> LPointFromLVec(List<Vector2> points) => points.ConvertAll(FromVector2);
        public static List<Vector2> LVecFromLPoint(List<Point> points) => points.ConvertAll(static point => point.ToVector2());
    }

    /// <summary>What is written without lifting the pen: a few key points, and smooth lines through them for the finger and for the tutor.</summary>
    public sealed class Stroke
    {
        /// <summary>Cosine of the turn from which on a key point is a corner.</summary>
        const float SharpTurn = 0.1f;

        public List<Vector2> m_LPntFrame = [], m_LPntSpline = [], m_LPntTutor = [];
        public Colour m_Color;

        public void ComputeSpline(float spacing, float tutorSpacing)
        {
            m_LPntSpline = Smooth(m_LPntFrame, spacing);
            m_LPntTutor = Smooth(m_LPntFrame, tutorSpacing);
        }

        public Stroke Copy(Vector2 offset) => new()
        {
            m_LPntFrame = m_LPntFrame.ConvertAll(point => point + offset),
            m_LPntSpline = m_LPntSpline.ConvertAll(point => point + offset),
            m_LPntTutor = m_LPntTutor.ConvertAll(point => point + offset),
            m_Color = m_Color,
        };

        /// <summary>One line through the points. A corner stays a corner, and stands in the line twice.</summary>
        public static List<Vector2> Smooth(List<Vector2> points, float spacing) =>
            [.. DecomposeLPointWithAngle(points).SelectMany(piece => SplineUtil.CreateSpline(piece, spacing))];

        /// <summary>Cuts at every corner, which ends one piece and begins the next.</summary>
        public static List<List<Vector2>> DecomposeLPointWithAngle(List<Vector2> points)
        {
            var pieces = new List<List<Vector2>>();
            for (var start = 0; start < points.Count - 1; start += pieces[^1].Count - 1)
                pieces.Add(DecomposeLPointUntilNextAngle(points, start));
            return pieces;
        }

        public static List<Vector2> DecomposeLPointUntilNextAngle(List<Vector2> points, int start)
        {
            var last = start + 1;
            while (last + 1 < points.Count && Vector2.Dot(Heading(points[last - 1], points[last]), Heading(points[last], points[last + 1])) >= SharpTurn)
                last++;
            return [.. points.Take(start..(last + 1))];
        }
    }

    /// <summary>The unit vector from one point to another; zero where they are the same.</summary>
    internal static Vector2 Heading(Vector2 from, Vector2 to) => MathUtil.Normalised(to - from);
}
