using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>The colours that are part of a text's pixels: its own below the tint, and the rim around each character.</summary>
readonly record struct TextColours(Colour Fill, Colour Outline, float OutlineWidth);

/// <summary>A text as it is drawn.</summary>
sealed class TextPicture : Picture
{
    readonly TextLayout layout;
    readonly TextColours colours;

    public TextPicture(TextLayout layout, TextColours colours)
    {
        this.layout = layout;
        this.colours = colours;
        foreach (var (letter, place) in layout.Letters)
        {
            var (glyph, scale, rim) = (letter.Glyph, letter.Size / Glyph.Detail, new Vector2(Rim(letter, colours.OutlineWidth)));
            if (glyph.Shape == null)
                continue;
            var ink = glyph.Ink;
            var box = new Box(
                new Vector2(place.X + ink.Left * scale, -place.Y - ink.Bottom * scale) - rim,
                new Vector2(place.X + ink.Right * scale, -place.Y - ink.Top * scale) + rim);
            Bounds = Bounds == default ? box : Bounds.Join(box);
        }
    }

    public override Box Bounds { get; }

    internal override bool IsQuick => true;

    internal override void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        if (colours.OutlineWidth > 0)
            DrawGlyphs(canvas, paint, colours.Outline, colours.OutlineWidth);
        DrawGlyphs(canvas, paint, colours.Fill, 0);
    }

    void DrawGlyphs(SKCanvas canvas, SKPaint paint, Colour colour, float outline)
    {
        paint.Color = ToSkia(colour);
        foreach (var (letter, place) in layout.Letters)
        {
            if (letter.Glyph.Shape == null || letter.Size <= 0)
                continue;
            var (scale, rim) = (letter.Size / Glyph.Detail, Rim(letter, outline));
            paint.Style = rim > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill;
            paint.StrokeWidth = 2 * rim / scale;
            canvas.Save();
            canvas.Translate(place.X, place.Y);
            canvas.Scale(scale);
            canvas.DrawPath(letter.Glyph.Shape, paint);
            canvas.Restore();
        }
    }

    static float Rim(Letter letter, float outline) => outline + (letter.IsBold ? Letter.BoldRim * letter.Size : 0);

    static SKColor ToSkia(Colour colour) => (SKColor)new SKColorF(colour.R, colour.G, colour.B, colour.A);
}
