namespace Quillfen.Engine;

/// <summary>Cells of one size, filled line by line from the upper left corner. They share the width, and are as high as the highest child, or less where there is no room.</summary>
public sealed class GridLayout(int columns) : Rect
{
    public Vector2 Spacing { get; set => Change(ref field, value); } = new(0.2f);

    int Rows => (InFlow.Count + columns - 1) / columns;

    protected override float ChildrenWidth() => columns * (base.ChildrenWidth() + Spacing.X) - Spacing.X;

    protected override float ChildrenHeight(float width) => Math.Max(0, Rows * (Cell(width).Y + Spacing.Y) - Spacing.Y);

    protected override void PlaceChildren(Box room)
    {
        var cell = Vector2.Min(Cell(room.Width), new(float.MaxValue, (room.Height + Spacing.Y) / Rows - Spacing.Y));
        for (var i = 0; i < InFlow.Count; i++)
        {
            var (row, column) = Math.DivRem(i, columns);
            var corner = new Vector2(room.Min.X + column * (cell.X + Spacing.X), room.Max.Y - row * (cell.Y + Spacing.Y) - cell.Y);
            InFlow[i].Place(new(corner, corner + cell));
        }
    }

    Vector2 Cell(float width)
    {
        var cellWidth = (width + Spacing.X) / columns - Spacing.X;
        return new(cellWidth, base.ChildrenHeight(cellWidth));
    }
}

/// <summary>The largest rectangle of a shape that fits into its cell: a film, a square.</summary>
public sealed class AspectFitter(float shape) : Rect
{
    /// <summary>Width by height.</summary>
    public float Shape { get; set => Change(ref field, value); } = shape;

    protected override float ChildrenHeight(float width) => width / Shape;

    protected override Vector2 SizeIn(Vector2 room) => new Vector2(Shape, 1) * Math.Min(room.X / Shape, room.Y);
}
