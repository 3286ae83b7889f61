namespace Quillfen.Engine;

/// <summary>
/// Puts its children one after the other. What is left over goes to those that grow;
/// what is missing is taken from all that have no size of their own.
/// </summary>
public abstract class LineLayout(Axis axis) : Rect
{
    readonly List<float> lengths = [];

    public float Spacing { get; set => Change(ref field, value); } = 0.2f;

    /// <summary>Where the children gather while none of them grows: 0 at the left or top, 1 at the other end.</summary>
    public float Gather { get; set => Change(ref field, value); }

    private protected float Gaps => Spacing * Math.Max(0, InFlow.Count - 1);

    /// <summary>The length of each child's cell in a line of this length and breadth.</summary>
    private protected List<float> Share(float length, float breadth)
    {
        lengths.Clear();
        float firm = Gaps, yielding = 0, growing = 0, weights = 0;
        foreach (var child in InFlow)
        {
            lengths.Add(axis == Axis.Horizontal ? child.WantedWidth() : child.WantedHeight(breadth));
            if (child.Grow > 0)
                (growing, weights) = (growing + lengths[^1], weights + child.Grow);
            else if (IsFirm(child))
                firm += lengths[^1];
            else
                yielding += lengths[^1];
        }
        var room = Math.Max(0, length - firm);
        var squeeze = yielding + growing > room ? room / (yielding + growing) : 1;
        for (var i = 0; i < lengths.Count; i++)
            if (InFlow[i].Grow > 0)
                lengths[i] = (room - squeeze * yielding) * InFlow[i].Grow / weights;
            else if (!IsFirm(InFlow[i]))
                lengths[i] *= squeeze;
        return lengths;
    }

    protected override void PlaceChildren(Box room)
    {
        var isRow = axis == Axis.Horizontal;
        var (length, breadth) = isRow ? (room.Width, room.Height) : (room.Height, room.Width);
        var spare = length - Gaps;
        foreach (var taken in Share(length, breadth))
            spare -= taken;
        var at = spare * Gather;
        for (var i = 0; i < InFlow.Count; at += lengths[i++] + Spacing)
            InFlow[i].Place(isRow
                ? new(room.Min with { X = room.Min.X + at }, room.Max with { X = room.Min.X + at + lengths[i] })
                : new(room.Min with { Y = room.Max.Y - at - lengths[i] }, room.Max with { Y = room.Max.Y - at }));
    }

    bool IsFirm(Rect child) => (axis == Axis.Horizontal ? child.Width : child.Height) != null;
}

/// <summary>From left to right.</summary>
public sealed class RowLayout() : LineLayout(Axis.Horizontal)
{
    protected override float ChildrenWidth()
    {
        // Those that grow are as wide as the widest of them needs.
        float width = Gaps, perWeight = 0, weights = 0;
        foreach (var child in InFlow)
            if (child.Grow > 0)
                (perWeight, weights) = (Math.Max(perWeight, child.WantedWidth() / child.Grow), weights + child.Grow);
            else
                width += child.WantedWidth();
        return width + perWeight * weights;
    }

    protected override float ChildrenHeight(float width)
    {
        var (widths, height) = (Share(width, 0), 0f);
        for (var i = 0; i < InFlow.Count; i++)
            height = Math.Max(height, InFlow[i].WantedHeight(widths[i]));
        return height;
    }
}

/// <summary>From top to bottom.</summary>
public sealed class ColumnLayout() : LineLayout(Axis.Vertical)
{
    protected override float ChildrenHeight(float width)
    {
        var height = Gaps;
        foreach (var child in InFlow)
            height += child.WantedHeight(width);
        return height;
    }
}
