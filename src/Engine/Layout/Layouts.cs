namespace Quillfen.Engine;

/// <summary>The words in which a screen is written as one tree. Each returns the object that it has made or changed.</summary>
public static class Layouts
{
    /// <summary>The root of a screen or a dialog.</summary>
    public static SceneObject FullScreen(params IEnumerable<SceneObject> children) => new("Screen") { new Canvas(), children };

    /// <summary>One over the other.</summary>
    public static SceneObject Stack(params IEnumerable<SceneObject> children) => new("Stack") { new Rect(), children };

    /// <summary>Side by side, gathered in the middle.</summary>
    public static SceneObject Row(params IEnumerable<SceneObject> children) => new("Row") { new RowLayout { Gather = 0.5f }, children };

    /// <summary>One below the other, gathered at the top.</summary>
    public static SceneObject Column(params IEnumerable<SceneObject> children) => new("Column") { new ColumnLayout(), children };

    public static SceneObject Grid(int columns, params IEnumerable<SceneObject> children) => new("Grid") { new GridLayout(columns), children };

    /// <summary>Takes what is left over in a row or column, and so pushes its neighbours apart.</summary>
    public static SceneObject Spring() => Stack().Named("Spring").Grow();

    public static SceneObject Picture(string path, float scale = 1) => Picture(new Image(path, scale));

    public static SceneObject Picture(Image image) => Stack().Named("Picture").With(image).Align(0.5f, 0.5f);

    /// <summary>A window on content that is longer than it. It asks for no length of its own: let it grow, or give it one.</summary>
    public static SceneObject Scroll(ScrollArea area, SceneObject content) => new("Scroll") { new Viewport(area.Axis), new Mask(), new Hitbox(), area, content };

    public static SceneObject Named(this SceneObject thing, string name)
    {
        thing.Name = name;
        return thing;
    }

    /// <summary>Inactive from the start. What is hidden takes no room.</summary>
    public static SceneObject Hidden(this SceneObject thing)
    {
        thing.Active = false;
        return thing;
    }

    public static SceneObject With(this SceneObject thing, params IEnumerable<Component> components)
    {
        foreach (var component in components)
            thing.Add(component);
        return thing;
    }

    public static SceneObject Holding(this SceneObject thing, params IEnumerable<SceneObject> children)
    {
        thing.Add(children);
        return thing;
    }

    public static SceneObject Wide(this SceneObject thing, float width) => thing.Set<Rect>(rect => rect.Width = width);

    public static SceneObject High(this SceneObject thing, float height) => thing.Set<Rect>(rect => rect.Height = height);

    public static SceneObject Sized(this SceneObject thing, float width, float height) => thing.Wide(width).High(height);

    public static SceneObject AtLeast(this SceneObject thing, float width, float height = 0) => thing.Set<Rect>(rect => rect.Least = new(width, height));

    /// <summary>Takes a share of what is left over in its row or column.</summary>
    public static SceneObject Grow(this SceneObject thing, float share = 1) => thing.Set<Rect>(rect => rect.Grow = share);

    /// <summary>Stretches over its whole cell, as far as it has no size of its own.</summary>
    public static SceneObject Fill(this SceneObject thing) => thing.Anchor(Vector2.Zero, Vector2.One);

    /// <summary>Keeps its own size at a point of its cell, from (0, 0) lower left to (1, 1). Null: it stretches that way.</summary>
    public static SceneObject Align(this SceneObject thing, float? x, float? y) => thing.Anchor(new(x ?? 0, y ?? 0), new(x ?? 1, y ?? 1));

    public static SceneObject Anchor(this SceneObject thing, Vector2 min, Vector2 max) => thing.Set<Rect>(rect => (rect.AnchorMin, rect.AnchorMax) = (min, max));

    /// <summary>Takes no room, and has its middle on a point of the rectangle above, or so far beside it: a button on a corner.</summary>
    public static SceneObject Pin(this SceneObject thing, float x, float y, Vector2 beside = default) =>
        thing.Align(x, y).Set<Rect>(rect => (rect.Floats, rect.Pivot, rect.Offset) = (true, new(0.5f), beside));

    /// <summary>At a place that a drawing dictates, counted from the middle of the object above.</summary>
    public static SceneObject At(this SceneObject thing, float x, float y)
    {
        thing.LocalPosition = thing.LocalPosition with { X = x, Y = y };
        return thing.Get<Rect>() == null ? thing : thing.Pin(0.5f, 0.5f, new(x, y));
    }

    /// <summary>For the root of a screen that lies among the things of a scene. Its parts and modal layers need no depth.</summary>
    public static SceneObject AtDepth(this SceneObject thing, float z)
    {
        thing.LocalPosition = thing.LocalPosition with { Z = z };
        return thing;
    }

    /// <summary>Free room inside it.</summary>
    public static SceneObject Pad(this SceneObject thing, Insets padding) => thing.Set<Rect>(rect => rect.Padding = padding);

    /// <summary>Free room around it.</summary>
    public static SceneObject Margin(this SceneObject thing, Insets margin) => thing.Set<Rect>(rect => rect.Margin = margin);

    /// <summary>Between the children of a row, a column or a grid.</summary>
    public static SceneObject Gap(this SceneObject thing, float gap) =>
        thing.Get<GridLayout>() != null ? thing.Gap(gap, gap) : thing.Set<LineLayout>(line => line.Spacing = gap);

    public static SceneObject Gap(this SceneObject grid, float across, float down) => grid.Set<GridLayout>(layout => layout.Spacing = new(across, down));

    /// <inheritdoc cref="LineLayout.Gather"/>
    public static SceneObject Gather(this SceneObject line, float share) => line.Set<LineLayout>(layout => layout.Gather = share);

    static SceneObject Set<T>(this SceneObject thing, Action<T> change) where T : Rect
    {
        change(thing.Get<T>() ?? throw new InvalidOperationException($"{thing} has no {typeof(T).Name}. Put it into a Stack, or give it one."));
        return thing;
    }
}
