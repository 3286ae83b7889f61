using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>The parts of a picture, in units of its file, that keep their size when the middle is stretched.</summary>
public readonly record struct Borders(float Left, float Top, float Right, float Bottom)
{
    public static implicit operator Borders(float all) => new(all, all, all, all);
}

/// <summary>A sign, a button or a window of any size: only the middle of its picture is stretched, the corners keep their shape.</summary>
public sealed class StretchedSprite(string? picture, Vector2 size, Borders borders) : Sprite(picture)
{
    /// <summary>In world units.</summary>
    public Vector2 Size
    {
        get;
        set => Reshape(ref field, value);
    } = size;

    private protected override Picture Shape(Picture picture) => picture.IsEmpty ? picture : new StretchedPicture(picture, Size, borders);
}

sealed class StretchedPicture(Picture picture, Vector2 size, Borders borders) : Picture
{
    // The origin keeps its place: the middle stays the middle.
    public override Box Bounds { get; } = new(picture.Bounds.Min / picture.Bounds.Size * size, picture.Bounds.Max / picture.Bounds.Size * size);

    internal override float FinestScale => picture.FinestScale;

    internal override void Draw(SKCanvas canvas)
    {
        var (from, to) = (picture.Bounds, Bounds);
        var left = borders.Left / SvgFile.UnitsPerWorldUnit;
        var right = borders.Right / SvgFile.UnitsPerWorldUnit;
        var top = borders.Top / SvgFile.UnitsPerWorldUnit;
        var bottom = borders.Bottom / SvgFile.UnitsPerWorldUnit;
        float[] fromX = [from.Min.X, from.Min.X + left, from.Max.X - right, from.Max.X];
        float[] toX = [to.Min.X, to.Min.X + left, to.Max.X - right, to.Max.X];
        float[] fromY = [-from.Max.Y, -from.Max.Y + top, -from.Min.Y - bottom, -from.Min.Y];
        float[] toY = [-to.Max.Y, -to.Max.Y + top, -to.Min.Y - bottom, -to.Min.Y];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var source = new SKRect(fromX[column], fromY[row], fromX[column + 1], fromY[row + 1]);
                var target = new SKRect(toX[column], toY[row], toX[column + 1], toY[row + 1]);
                if (source.Width <= 0 || source.Height <= 0 || target.Width <= 0 || target.Height <= 0)
                    continue;
                canvas.Save();
                // Hard edges close without a seam.
                canvas.ClipRect(target, antialias: false);
                canvas.Translate(target.Left, target.Top);
                canvas.Scale(target.Width / source.Width, target.Height / source.Height);
                canvas.Translate(-source.Left, -source.Top);
                picture.Draw(canvas);
                canvas.Restore();
            }
    }
}
