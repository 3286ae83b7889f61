namespace Quillfen.Engine;

/// <summary>A picture, found by its resource path.</summary>
public class Sprite(string? picture = null) : Visual
{
    Picture? found, shown;
    CutPicture? cut;

    /// <summary>Resource path of the picture; null draws nothing.</summary>
    public string? Picture
    {
        get;
        set => Reshape(ref field, value);
    } = picture;

    /// <summary>Which picture of a flip-book is shown, counted from 0; after the last comes the first again, and before the first the last.</summary>
    public int Frame
    {
        get;
        set => Reshape(ref field, value);
    }

    /// <summary>Point of the picture that lies on the object, from (0, 0) lower left to (1, 1); null: the origin of the file.</summary>
    public Vector2? Pivot { get; set; }

    public bool FlipX { get; set; }
    public bool FlipY { get; set; }

    /// <summary>Only the part of this sprite is drawn that lies on the solid part of the other one: cracks on a rock.</summary>
    public Sprite? CutTo { get; set; }

    public override Box LocalBounds => Extent.Transform(FromPicture);

    /// <summary>An object that is nothing but a picture.</summary>
    public static SceneObject Still(string name, string picture, float x = 0, float y = 0, float z = 0, float scale = 1) =>
        new(name, x, y, z, scale: scale) { new Sprite(picture) };

    private protected IReadOnlyList<Picture> Frames => Picture == null ? [Engine.Picture.Nothing] : World.Pictures.FindAll(Picture);

    private protected Picture Found => found ??= Frames[(Frame % Frames.Count + Frames.Count) % Frames.Count];

    /// <summary>What is painted, in the picture's space.</summary>
    private protected virtual Box Extent => Found.Bounds;

    private protected virtual Matrix3x2 FromPicture
    {
        get
        {
            var pivot = Pivot is { } share ? Extent.Min + share * Extent.Size : default;
            return Matrix3x2.CreateTranslation(-pivot) * Matrix3x2.CreateScale(FlipX ? -1 : 1, FlipY ? -1 : 1);
        }
    }

    private protected virtual bool Paint(Painter painter, Picture picture, in Matrix3x2 place) => painter.Draw(picture, place, Colour);

    private protected virtual void Reshaped() { }

    /// <summary>Changes something that decides about the picture.</summary>
    void Reshape<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        found = null;
        Reshaped();
    }

    private protected override void OnLeft()
    {
        base.OnLeft();
        shown = null; // it may come back as something else
    }

    internal override void Draw(Painter painter)
    {
        var place = FromPicture * Place;
        var picture = CutTo == null ? Found : Cut(CutTo, place);
        // Until a new picture has its pixels, the old one stays: nothing flickers.
        if (Paint(painter, picture, place))
            shown = picture;
        else if (shown != null && shown != picture)
            Paint(painter, shown, place);
    }

    internal override void Prepare(Painter painter)
    {
        foreach (var frame in Frames)
            painter.Draw(frame, FromPicture * Place, Colour);
        Draw(painter);
    }

    Picture Cut(Sprite other, Matrix3x2 place)
    {
        // What has no size yet lies nowhere on the other one.
        if (!Matrix3x2.Invert(place, out var toPicture))
            return Engine.Picture.Nothing;
        var otherPlace = other.FromPicture * other.Place * toPicture;
        if (cut == null || !cut.Is(Found, other.Found, otherPlace))
            cut = new(Found, other.Found, otherPlace);
        return cut;
    }
}
