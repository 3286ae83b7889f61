namespace Quillfen.Engine;

/// <summary>A picture, found by its resource path.</summary>
public class Sprite(string? picture = null) : Visual
{
    /// <summary>Resource path of the picture; null draws nothing.</summary>
    public string? Picture { get; set; } = picture;

    /// <summary>Point of the picture that lies on the object, from (0, 0) lower left to (1, 1); null: the origin of the file.</summary>
    public Vector2? Pivot { get; set; }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Only the part of this sprite is drawn that lies on the solid part of the other one: cracks on a rock.</summary>
    public Sprite? CutTo { get; set; }

    public override Box LocalBounds => default;
}
