using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>
/// Draws over the finished picture, for this frame only: the child's ink, and plain shapes.
/// The shapes take pixels from the upper left corner of the screen.
/// </summary>
public static class NbrRecoGUIDraw
{
    // As shares of the screen's height: ink looks the same in every window.
    const float PenWidth = 0.013f, RimWidth = 0.003f;

    /// <summary>Pixels by which the pieces of a bow may miss it.</summary>
    const float Roughness = 0.3f;

    static readonly Colour rim = NumberText.Ink;

    static Screen Screen => World.Current.Screen;

    /// <summary>Strokes as a round pen writes them, with a dark rim that shows any colour on any ground. The function tells where a point lies in the world.</summary>
    public static void DrawInk<T>(IReadOnlyList<IReadOnlyList<T>> strokes, Func<T, Vector2> inWorld, Colour colour)
    {
        // All rims first: strokes that cross flow together.
        for (var i = 0; i < strokes.Count; i++)
            DrawStroke(strokes[i], inWorld, (PenWidth + 2 * RimWidth) * Screen.Height, rim);
        for (var i = 0; i < strokes.Count; i++)
            DrawStroke(strokes[i], inWorld, PenWidth * Screen.Height, colour);
    }

    public static void DrawPnt(Vector2 centre, float width, Colour colour) => Screen.Overlay.Rectangle(Flip(centre), new(width), colour);

    public static void DrawRect(Box rectangle, Colour colour) => Screen.Overlay.Rectangle(Flip(rectangle.Centre), rectangle.Size, colour);

    /// <summary>A bar that reaches half its width beyond both ends.</summary>
    public static void DrawLine(Vector2 from, Vector2 to, float width, Colour colour)
    {
        var way = Flip(to) - Flip(from);
        Screen.Overlay.Rectangle(Flip(MathUtil.ComputeMiddle(from, to)), new(way.Length() + width, width), colour, MathUtil.AngleOf(way));
    }

    public static void DrawCircle(Vector2 centre, float radius, float width, Colour colour)
    {
        var count = (int)MathF.Ceiling(radius);
        for (var i = 0; i < count; i++)
            DrawLine(Corner(i), Corner(i + 1), width, colour);

        Vector2 Corner(int i) => centre + radius * new Vector2(MathF.Cos(MathF.Tau * i / count), MathF.Sin(MathF.Tau * i / count));
    }

    static Vector2 Flip(Vector2 point) => point with { Y = Screen.Height - point.Y };

    /// <summary>From the middle of each step to that of the next in a bow: a fast hand leaves few points, and they must not show.</summary>
    static void DrawStroke<T>(IReadOnlyList<T> points, Func<T, Vector2> inWorld, float width, Colour colour)
    {
        if (points.Count == 0)
            return;
        var camera = Camera.Main;
        var pen = OnScreen(0);
        var bend = OnScreen(Math.Min(1, points.Count - 1));
        for (var i = 2; i < points.Count; i++)
        {
            var next = OnScreen(i);
            var end = i == points.Count - 1 ? next : (bend + next) / 2;
            DrawBow(pen, bend, end, width, colour);
            (pen, bend) = (end, next);
        }
        if (points.Count <= 2)
            Screen.Overlay.Line(pen, bend, width, colour);

        Vector2 OnScreen(int i) => camera.WorldToScreen(new(inWorld(points[i]), 0));
    }

    // PERF: every piece costs the software renderer three rectangles, so a bow has only as many as its bend needs.
    static void DrawBow(Vector2 start, Vector2 bend, Vector2 end, float width, Colour colour)
    {
        var bulge = MathUtil.DistPntSegment(bend, start, end) / 2;
        var count = Math.Max(1, (int)MathF.Ceiling(MathF.Sqrt(bulge / Roughness)));
        var pen = start;
        for (var i = 1; i <= count; i++)
        {
            var share = (float)i / count;
            var next = Vector2.Lerp(Vector2.Lerp(start, bend, share), Vector2.Lerp(bend, end, share), share);
            Screen.Overlay.Line(pen, next, width, colour);
            pen = next;
        }
    }
}
