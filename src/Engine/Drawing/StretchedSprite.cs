namespace Quillfen.Engine;

/// <summary>The parts of a picture, in units of its file, that keep their size when the middle is stretched.</summary>
public readonly record struct Borders(float Left, float Top, float Right, float Bottom)
{
    public static implicit operator Borders(float all) => new(all, all, all, all);
}

/// <summary>
/// A sign, a button or a window of any size: only the middle of its picture is stretched, the corners keep their shape.
/// It is drawn in nine pieces from the pixels of the plain picture, which all sizes share.
/// </summary>
public class StretchedSprite(string? picture, Vector2 size, Borders borders) : Sprite(picture)
{
    /// <summary>In world units.</summary>
    public Vector2 Size { get; set; } = size;

    private protected override Box Extent => Stretched(Found);

    private protected override bool Paint(Painter painter, Picture picture, in Matrix3x2 place)
    {
        if (picture.IsEmpty)
            return true;
        var (from, to) = (picture.Bounds, Stretched(picture));
        var (low, high) = (new Vector2(borders.Left, borders.Bottom) / SvgFile.UnitsPerWorldUnit, new Vector2(borders.Right, borders.Top) / SvgFile.UnitsPerWorldUnit);
        // Borders that have no room get smaller together.
        var squeeze = Vector2.Min(Vector2.One, Size / Vector2.Max(low + high, new(float.Epsilon)));
        ReadOnlySpan<Vector2> sources = [from.Min, from.Min + low, from.Max - high, from.Max];
        ReadOnlySpan<Vector2> targets = [to.Min, to.Min + low * squeeze, to.Max - high * squeeze, to.Max];
        Span<Piece> pieces = stackalloc Piece[9];
        for (var i = 0; i < pieces.Length; i++)
            pieces[i] = new(Cell(sources, i), Cell(targets, i));
        return painter.Draw(picture, pieces, place, Colour);

        static Box Cell(ReadOnlySpan<Vector2> lines, int i) => new(new(lines[i % 3].X, lines[i / 3].Y), new(lines[i % 3 + 1].X, lines[i / 3 + 1].Y));
    }

    // The origin keeps its place: the middle stays the middle.
    Box Stretched(Picture picture) => picture.IsEmpty ? default : new(picture.Bounds.Min / picture.Bounds.Size * Size, picture.Bounds.Max / picture.Bounds.Size * Size);
}
