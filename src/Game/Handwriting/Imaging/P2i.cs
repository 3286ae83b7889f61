/// <summary>A cell of a grid: its column and its row.</summary>
public record struct P2i(int x, int y)
{
    public static P2i operator +(P2i a, P2i b) => new(a.x + b.x, a.y + b.y);

    public static implicit operator Vector2(P2i cell) => new(cell.x, cell.y);

    /// <summary>Cuts off the fractions, towards zero.</summary>
    public static explicit operator P2i(Vector2 point) => new((int)point.X, (int)point.Y);

    public static float Distance(P2i a, P2i b) => new Vector2(a.x - b.x, a.y - b.y).Length();
}

/// <summary>A block of cells: its first column and row, and how many there are of each.</summary>
public record struct Rect2i(int x, int y, int w, int h)
{
    public readonly bool Contains(P2i cell) => cell.x >= x && cell.x < x + w && cell.y >= y && cell.y < y + h;
}

/// <summary>The cells of an outline, in the order of a walk round it.</summary>
public sealed class Poly2i
{
    public readonly List<P2i> m_LP = [];

    public P2i Last() => m_LP[^1];
}
