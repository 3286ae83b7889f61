namespace Quillfen.Engine;

/// <summary>A flat shape on an object, for taps to hit and bodies to meet. It moves, turns and stretches with the object.</summary>
public abstract class Collider : Component
{
    Vector2[] shape = [], outline = [];
    Vector3 centre;
    Matrix4x4 tracedFor;
    Box bounds;
    bool isTraced;

    /// <summary>Centre of the shape in the object's own space; its z brings the shape before or behind the object.</summary>
    public Vector3 Centre
    {
        get => centre;
        set => (centre, isTraced) = (value, false);
    }

    /// <summary>Bodies stop here. All other shapes let them pass.</summary>
    public bool IsSolid { get; set; }

    /// <summary>Tells the components of its object what comes to touch it, as long as one of the two has a body.</summary>
    public bool IsTrigger { get; set; }

    /// <summary>Upright extent in the world.</summary>
    public Box Bounds
    {
        get
        {
            Trace();
            return bounds;
        }
    }

    /// <summary>Whether the shape lies under this point of the world, as the camera sees it.</summary>
    public bool Covers(Vector2 point) => Bounds.Contains(point) && Outlines.Covers(outline, point);

    /// <summary>How far away the shape is: the nearer one is hit first.</summary>
    internal float Depth => Owner.ToWorld(centre).Z;

    /// <summary>The corners in the world, anticlockwise.</summary>
    internal ReadOnlySpan<Vector2> Outline
    {
        get
        {
            Trace();
            return outline;
        }
    }

    /// <summary>The corners around the centre in the object's own space, anticlockwise.</summary>
    private protected void SetShape(Vector2[] corners) => (shape, outline, isTraced) = (corners, new Vector2[corners.Length], false);

    private protected override void OnEntered() => World.Physics.Add(this);
    private protected override void OnLeft() => World.Physics.Remove(this);

    // PERF: most shapes stand still, so the outline is kept as long as the object's place is the same.
    void Trace()
    {
        var matrix = Owner.Matrix;
        if (isTraced && matrix == tracedFor)
            return;
        (tracedFor, isTraced) = (matrix, true);

        bounds = new(new(float.PositiveInfinity), new(float.NegativeInfinity));
        for (var i = 0; i < shape.Length; i++)
        {
            var corner = Vector3.Transform(centre + new Vector3(shape[i], 0), matrix);
            outline[i] = new(corner.X, corner.Y);
            bounds = bounds.Join(new(outline[i], outline[i]));
        }
        if (matrix.M11 * matrix.M22 < matrix.M12 * matrix.M21)
            Array.Reverse(outline); // mirrored
    }
}
