using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>The colours that are part of a text's pixels: its own below the tint, and the rim around each character.</summary>
readonly record struct TextColours(Colour Fill, Colour Outline, float OutlineWidth);

/// <summary>A text as it is drawn.</summary>
sealed class TextPicture : Picture
{
    readonly TextLayout layout;
    readonly TextColours colours;
    readonly float scale;

    public TextPicture(TextLayout layout, float size, TextColours colours)
    {
        this.layout = layout;
        this.colours = colours;
        scale = size / Glyph.Detail;
        var rim = new Vector2(colours.OutlineWidth);
        foreach (var (glyph, place) in layout.Glyphs)
        {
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
        {
            paint.Color = ToSkia(colours.Outline);
            paint.Style = SKPaintStyle.StrokeAndFill;
            paint.StrokeWidth = 2 * colours.OutlineWidth / scale;
            DrawGlyphs(canvas, paint);
        }
        paint.Color = ToSkia(colours.Fill);
        paint.Style = SKPaintStyle.Fill;
        DrawGlyphs(canvas, paint);
    }

    void DrawGlyphs(SKCanvas canvas, SKPaint paint)
    {
        foreach (var (glyph, place) in layout.Glyphs)
        {
            if (glyph.Shape == null)
                continue;
            canvas.Save();
            canvas.Translate(place.X, place.Y);
            canvas.Scale(scale);
            canvas.DrawPath(glyph.Shape, paint);
            canvas.Restore();
        }
    }

    static SKColor ToSkia(Colour colour) => (SKColor)new SKColorF(colour.R, colour.G, colour.B, colour.A);
}
