namespace Quillfen.Engine;

/// <summary>A picture as large as fits into its rectangle, in its own shape. It asks for the size of its file, times the scale.</summary>
public sealed class Image(string? picture = null, float scale = 1) : Sprite(picture), IRectContent
{
    Vector2 room;

    float IRectContent.PreferredWidth => scale * Found.Bounds.Width;

    float IRectContent.PreferredHeight(float width) => scale * Found.Bounds.Height;

    void IRectContent.Fit(Vector2 size) => room = size;

    private protected override Matrix3x2 FromPicture
    {
        get
        {
            var bounds = Found.Bounds;
            var fit = Found.IsEmpty ? 1 : Math.Min(room.X / bounds.Width, room.Y / bounds.Height);
            return Matrix3x2.CreateTranslation(-bounds.Centre) * Matrix3x2.CreateScale(FlipX ? -fit : fit, FlipY ? -fit : fit);
        }
    }

    private protected override void Reshaped() => Beside<Rect>()?.Invalidate();
}

/// <summary>The stretched ground of a rectangle.</summary>
/// <param name="air">What the picture is larger than the thing that it shows, for its shadow or glow.</param>
public sealed class Panel(string? picture, Borders borders, float air = 0) : StretchedSprite(picture, default, borders), IRectContent
{
    void IRectContent.Fit(Vector2 size) => Size = size + new Vector2(air);
}

/// <summary>Makes a rectangle take the pointer. Of several at one depth, the one that is drawn last is hit.</summary>
public sealed class Hitbox : Collider, IRectContent
{
    void IRectContent.Fit(Vector2 size)
    {
        var (x, y) = (size.X / 2, size.Y / 2);
        SetShape([new(-x, -y), new(x, -y), new(x, y), new(-x, y)]);
    }
}
