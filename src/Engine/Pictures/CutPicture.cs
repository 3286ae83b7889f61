using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>The part of a picture that lies on the solid part of another one.</summary>
sealed class CutPicture(Picture picture, Picture mask, Matrix3x2 maskPlace) : Picture
{
    public override Box Bounds => picture.Bounds;

    internal override float FinestScale => picture.FinestScale;

    /// <summary>Two things that move together give tiny differences: those are no reason to cut anew.</summary>
    public bool Is(Picture otherPicture, Picture otherMask, Matrix3x2 otherPlace)
    {
        var change = maskPlace - otherPlace;
        return otherPicture == picture && otherMask == mask
            && new Vector4(change.M11, change.M12, change.M21, change.M22).Length() + change.Translation.Length() < 0.005f;
    }

    internal override void Draw(SKCanvas canvas)
    {
        canvas.SaveLayer();
        canvas.Save();
        picture.Draw(canvas);
        canvas.Restore();
        using var keep = new SKPaint { BlendMode = SKBlendMode.DstIn };
        canvas.SaveLayer(keep);
        // The canvas has y pointing down.
        canvas.Concat(new SKMatrix(
            maskPlace.M11, -maskPlace.M21, maskPlace.M31,
            -maskPlace.M12, maskPlace.M22, -maskPlace.M32,
            0, 0, 1));
        mask.Draw(canvas);
        canvas.Restore();
        canvas.Restore();
    }
}
