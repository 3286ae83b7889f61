namespace Quillfen.Engine;

/// <summary>Anything that is drawn. What lies farther from the camera is drawn first, then what has the lower sorting order.</summary>
public abstract class Visual : Component
{
    /// <summary>Tint: the picture's colours are multiplied by it.</summary>
    public Colour Colour { get; set; } = Colour.White;

    public float Alpha
    {
        get => Colour.A;
        set => Colour = Colour.WithAlpha(value);
    }

    /// <summary>Decides between things at the same depth.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Extent in the object's own space, known before there is a texture.</summary>
    public abstract Box LocalBounds { get; }

    /// <summary>Upright extent in the world.</summary>
    public Box Bounds => LocalBounds.Transform(Owner.Matrix);

    /// <summary>World z of its object, and its place among all objects: they decide who is drawn first.</summary>
    internal float Depth;
    internal int TreePlace;

    /// <summary>Whether a camera showed it in the last frame.</summary>
    public bool IsInView { get; internal set; }

    /// <summary>Leads from the object's space to the plane of the world, as the cameras see it.</summary>
    private protected Matrix3x2 Place => Owner.Matrix.Flat();

    /// <summary>Hands the painter what is to be seen. Called only for what lies in a camera's view.</summary>
    internal virtual void Draw(Painter painter) { }

    /// <summary>Hands the painter all that may soon be seen, so that its pixels are there in time.</summary>
    internal virtual void Prepare(Painter painter) => Draw(painter);

    // One that fails is left out of the picture.
    internal bool LiesIn(Box view) => Try(this, "Bounds", view, static (visual, view) => view.Touches(visual.Bounds));
    internal void CallPrepare(Painter painter) => Try(this, "Preparing", painter, static (visual, painter) => visual.Prepare(painter));

    internal void CallDraw(Painter painter)
    {
        painter.Inherited = Owner.Inherited;
        Try(this, "Drawing", painter, static (visual, painter) => visual.Draw(painter));
        painter.Inherited = Inherited.All;
    }

    /// <summary>Whether the groups and masks above leave something of it in a view.</summary>
    internal bool ShowsIn(Box view) => LiesIn(view) && Owner.Inherited is { Alpha: > 0 } left && (left.Window is not { } window || LiesIn(window));

    private protected override void OnEntered() => World.Visuals.Add(this);
    private protected override void OnLeft() => World.Visuals.Remove(this);
}
