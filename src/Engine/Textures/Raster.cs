using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>A picture at one size in pixels, cut into tiles that come and go with the view.</summary>
sealed class Raster
{
    const int LargestWidth = 510, LargestHeight = 254;

    /// <param name="scale">Pixels for a world unit.</param>
    public Raster(Picture picture, float scale)
    {
        Picture = picture;
        Scale = scale;
        var bounds = picture.Bounds;
        // Whole pixels: the edges of pictures that stand side by side must close.
        Width = Math.Max(1, (int)MathF.Round(bounds.Width * scale));
        Height = Math.Max(1, (int)MathF.Round(bounds.Height * scale));
        var columns = 1 + (Width - 1) / LargestWidth;
        var rows = 1 + (Height - 1) / LargestHeight;
        Tiles = new Tile[columns * rows];
        for (var row = 0; row < rows; row++)
            for (var column = 0; column < columns; column++)
                Tiles[row * columns + column] = new(this, new(
                    Width * column / columns, Height * row / rows,
                    Width * (column + 1) / columns, Height * (row + 1) / rows));
    }

    public Picture Picture { get; }
    public float Scale { get; }
    public int Width { get; }
    public int Height { get; }
    public Tile[] Tiles { get; }

    public bool IsCut => Tiles.Length > 1;

    /// <summary>Fills half a window or more.</summary>
    public bool IsLandscape => Tiles.Length > 4;

    /// <summary>The part of the picture, in its own space, that some of the pixels cover.</summary>
    public Box ToPicture(SKRectI pixels)
    {
        var bounds = Picture.Bounds;
        var size = new Vector2(bounds.Width / Width, bounds.Height / Height);
        return new(
            new(bounds.Min.X + pixels.Left * size.X, bounds.Max.Y - pixels.Bottom * size.Y),
            new(bounds.Min.X + pixels.Right * size.X, bounds.Max.Y - pixels.Top * size.Y));
    }
}

enum TileState { Unknown, Asked, Ready }

/// <summary>A part of a raster with a place of its own in a texture.</summary>
sealed class Tile(Raster raster, SKRectI cell)
{
    public Raster Raster { get; } = raster;

    /// <summary>Pixels of the raster that this tile takes care of.</summary>
    public SKRectI Cell { get; } = cell;

    /// <summary>Where these pixels lie in the picture's own space.</summary>
    public Box Area { get; } = raster.ToPicture(cell);

    public TileState State { get; set; }

    /// <summary>Last frame in which somebody wanted to see it.</summary>
    public long LastWanted { get; set; }

    /// <summary>Null when there is nothing to see in it.</summary>
    public AtlasRegion? Region { get; set; }

    /// <summary>The part of the picture that the region shows: the empty rim is left out.</summary>
    public Box Shown { get; set; }
}
