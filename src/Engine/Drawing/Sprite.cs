namespace Quillfen.Engine;

/// <summary>A picture, found by its resource path.</summary>
public class Sprite(string? picture = null) : Visual
{
    Picture? found;

    /// <summary>Resource path of the picture; null draws nothing.</summary>
    public string? Picture
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            found = null;
        }
    } = picture;

    /// <summary>Point of the picture that lies on the object, from (0, 0) lower left to (1, 1); null: the origin of the file.</summary>
    public Vector2? Pivot { get; set; }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Only the part of this sprite is drawn that lies on the solid part of the other one: cracks on a rock.</summary>
    public Sprite? CutTo { get; set; }

    public override Box LocalBounds => Found.Bounds.Transform(FromPicture);

    Picture Found => found ??= Picture == null ? Engine.Picture.Nothing : World.Pictures.Find(Picture);

    Matrix3x2 FromPicture
    {
        get
        {
            var pivot = Pivot is { } share ? Found.Bounds.Min + share * Found.Bounds.Size : default;
            return Matrix3x2.CreateTranslation(-pivot) * Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1);
        }
    }

    internal override void Draw(Painter painter) => painter.Draw(Found, FromPicture * Place, Colour);
}
