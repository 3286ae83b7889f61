namespace Quillfen.Engine;

public enum Axis { Horizontal, Vertical }

/// <summary>Free room at the four sides of a rectangle, in world units.</summary>
public readonly record struct Insets(float Left, float Top, float Right, float Bottom)
{
    public Insets(float sides, float ends) : this(sides, ends, sides, ends) { }

    public float Width => Left + Right;
    public float Height => Top + Bottom;

    public static implicit operator Insets(float all) => new(all, all);

    public Box Inside(Box box) => new(box.Min + new Vector2(Left, Bottom), box.Max - new Vector2(Right, Top));
}

/// <summary>A component that takes the size of the rectangle on its object, and may ask for one.</summary>
public interface IRectContent
{
    float PreferredWidth => 0;
    float PreferredHeight(float width) => 0;
    void Fit(Vector2 size);
}

/// <summary>
/// The room of a part of a form, around its object's origin. The rectangle above gives it a cell, in which it stretches
/// between its anchors; where these meet, or a size is set, it keeps that size at its anchor.
/// This plain one gives all of its room to each child, one over the other.
/// </summary>
public class Rect : Component
{
    readonly List<Rect> children = [];
    Vector2 placed;
    float? measuredWidth;
    (float ForWidth, float Height)? measuredHeight;

    /// <summary>Shares of the cell, from (0, 0) lower left to (1, 1).</summary>
    public Vector2 AnchorMin { get; set => Change(ref field, value); }
    public Vector2 AnchorMax { get; set => Change(ref field, value); } = Vector2.One;

    /// <summary>The point of this rectangle that lies on the anchor; null: the one that keeps it inside the cell.</summary>
    public Vector2? Pivot { get; set => Change(ref field, value); }

    /// <summary>Null: what its content asks for, or what it is given.</summary>
    public float? Width { get; set => Change(ref field, value); }
    public float? Height { get; set => Change(ref field, value); }

    /// <summary>It asks for no less than this, however small its content is.</summary>
    public Vector2 Least { get; set => Change(ref field, value); }

    public Insets Margin { get; set => Change(ref field, value); }
    public Insets Padding { get; set => Change(ref field, value); }

    /// <summary>Its share of the room that is left over in a row or column.</summary>
    public float Grow { get; set => Change(ref field, value); }

    /// <summary>Takes no room and may stick out: its cell is the whole rectangle above, whatever that does with its other children.</summary>
    public bool Floats { get; set => Change(ref field, value); }

    /// <summary>Moves it from its place without asking for a new layout: for what scrolls, sinks and shakes.</summary>
    public Vector2 Offset
    {
        get;
        set
        {
            field = value;
            if (HasOwner)
                Move();
        }
    }

    /// <summary>As the last layout has made it.</summary>
    public Vector2 Size { get; private set; }

    /// <summary>Upright extent in the world.</summary>
    public Box Bounds => Box.Around(default, Size).Transform(Owner.Matrix);

    /// <summary>The active children that take room.</summary>
    protected internal List<Rect> InFlow { get; } = [];

    internal Rect? Above { get; set; }
    internal bool IsStale { get; private set; } = true;

    /// <summary>Asks for a new layout before the next picture. Content calls this when it wants another size.</summary>
    public void Invalidate()
    {
        for (var rect = this; rect != null; rect = rect.Above)
            (rect.IsStale, rect.measuredWidth, rect.measuredHeight) = (true, null, null);
    }

    /// <summary>The room that it asks for, with its margin.</summary>
    public float WantedWidth() => Margin.Width + (Width ?? (measuredWidth ??= MeasureWidth()));

    /// <summary>The same for its height in a cell of this width.</summary>
    public float WantedHeight(float cellWidth) => Margin.Height + (Height ?? HeightAt(WidthIn(cellWidth - Margin.Width)));

    /// <summary>Takes its place in a cell, which is given in the space of the object above.</summary>
    public void Place(Box cell)
    {
        var room = Margin.Inside(cell);
        var size = SizeIn(room.Size);
        var anchor = (AnchorMin + AnchorMax) / 2;
        var pivot = Pivot ?? new(AnchorMin.X == AnchorMax.X ? anchor.X : 0.5f, AnchorMin.Y == AnchorMax.Y ? anchor.Y : 0.5f);
        placed = room.Min + anchor * room.Size + (new Vector2(0.5f) - pivot) * size;
        Move();
        Resize(size);
    }

    protected virtual float ChildrenWidth()
    {
        var most = 0f;
        foreach (var child in InFlow)
            most = Math.Max(most, child.WantedWidth());
        return most;
    }

    protected virtual float ChildrenHeight(float width)
    {
        var most = 0f;
        foreach (var child in InFlow)
            most = Math.Max(most, child.WantedHeight(width));
        return most;
    }

    protected virtual void PlaceChildren(Box room)
    {
        foreach (var child in InFlow)
            child.Place(room);
    }

    protected virtual Vector2 SizeIn(Vector2 room)
    {
        var (width, span) = (WidthIn(room.X), AnchorMax.Y - AnchorMin.Y);
        return new(width, Height ?? (span > 0 ? span * room.Y : Within(room.Y, HeightAt(width))));
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Invalidate();
    }

    /// <summary>Lays out a rectangle that has none above it: it gets what it asks for.</summary>
    internal virtual void LayOutAlone()
    {
        if (IsStale && WantedWidth() - Margin.Width is var width)
            Resize(new(width, Height ?? HeightAt(width)));
    }

    /// <summary>Notices children that have come, gone or changed places.</summary>
    internal void FindChildren()
    {
        var count = 0;
        for (var i = 0; i < Owner.Children.Count; i++)
        {
            if (Owner.Children[i].Get<Rect>() is not { IsRunning: true } child || child is Canvas)
                continue;
            child.Above = this;
            if (count < children.Count && children[count] != child)
                Forget(from: count);
            if (count++ < children.Count)
                continue;
            children.Add(child);
            Invalidate();
        }
        if (count < children.Count)
            Forget(from: count);

        void Forget(int from)
        {
            children.RemoveRange(from, children.Count - from);
            Invalidate();
        }
    }

    private protected void Resize(Vector2 size)
    {
        size = Vector2.Max(size, Vector2.Zero);
        if (!IsStale && size == Size)
            return;
        Size = size;
        for (var i = 0; i < Owner.Components.Count; i++)
            (Owner.Components[i] as IRectContent)?.Fit(size);
        IsStale = false;
        SortChildren();
        var whole = Box.Around(default, size);
        PlaceChildren(Padding.Inside(whole));
        foreach (var child in children)
            if (child.Floats)
                child.Place(whole);
    }

    private protected override void OnEntered()
    {
        Invalidate(); // its content may have changed while it was hidden
        World.Layouts.Add(this);
    }

    private protected override void OnLeft() => World.Layouts.Remove(this);

    float WidthIn(float room) => Width ?? (AnchorMax.X > AnchorMin.X ? (AnchorMax.X - AnchorMin.X) * room : Within(room, measuredWidth ??= MeasureWidth()));

    float Within(float room, float wanted) => Floats ? wanted : Math.Min(room, wanted);

    float MeasureWidth()
    {
        SortChildren();
        var width = Math.Max(Least.X, ChildrenWidth() + Padding.Width);
        for (var i = 0; i < Owner.Components.Count; i++)
            if (Owner.Components[i] is IRectContent content)
                width = Math.Max(width, content.PreferredWidth);
        return width;
    }

    float HeightAt(float width)
    {
        if (measuredHeight is { } known && known.ForWidth == width)
            return known.Height;
        SortChildren();
        var height = Math.Max(Least.Y, ChildrenHeight(width - Padding.Width) + Padding.Height);
        for (var i = 0; i < Owner.Components.Count; i++)
            if (Owner.Components[i] is IRectContent content)
                height = Math.Max(height, content.PreferredHeight(width));
        measuredHeight = (width, height);
        return height;
    }

    void SortChildren()
    {
        InFlow.Clear();
        foreach (var child in children)
            if (!child.Floats)
                InFlow.Add(child);
    }

    void Move() => Owner.LocalPosition = new(placed + Offset, Owner.LocalPosition.Z);
}
