using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>A rectangle of an atlas page that belongs to one tile.</summary>
sealed record AtlasRegion(AtlasPage Page, int X, int Y, int Width, int Height)
{
    /// <summary>Null: nothing is known about its solid parts.</summary>
    public SolidMap? Solid { get; set; }
}

/// <summary>Gives each tile its place in a texture. The many small ones share a few, so that a scene takes few drawing calls.</summary>
sealed class Atlas(GraphicsDevice device) : IDisposable
{
    const int SharedWidth = 1024, SharedHeight = 512;

    /// <summary>In pixels. What is larger gets a page of its own size: such things come and go one by one, and left shared pages half empty.</summary>
    const int LargestShared = 160 * 160;

    readonly List<AtlasPage> pages = [];

    /// <summary>A page takes its whole memory as long as one region lies on it.</summary>
    public IReadOnlyList<AtlasPage> Pages => pages;

    /// <summary>Of all pages, used or not.</summary>
    public long Pixels { get; private set; }

    public AtlasRegion Add(PixelBlock block)
    {
        var region = Place(block.Width, block.Height);
        PageTexture.Fill(region.Page.Texture, region.X, region.Y, region.Width, region.Height, block.Start, block.Sheet.Width);
        region.Solid = block.Solid;
        return region;
    }

    public void Remove(AtlasRegion region)
    {
        region.Page.Remove(region);
        if (!region.Page.IsEmpty)
            return;
        region.Page.Texture.Dispose();
        pages.Remove(region.Page);
        Pixels -= region.Page.Width * region.Page.Height;
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Texture.Dispose();
    }

    AtlasRegion Place(int width, int height)
    {
        if (width * height > LargestShared)
            return Open(width, height).TryPlace(width, height, mayWaste: false)!;
        // Rather waste a part of a shelf than open another page.
        foreach (var mayWaste in stackalloc[] { false, true })
            foreach (var page in pages)
                if (page.TryPlace(width, height, mayWaste) is { } region)
                    return region;
        return Open(SharedWidth, SharedHeight).TryPlace(width, height, mayWaste: false)!;
    }

    AtlasPage Open(int width, int height)
    {
        pages.Add(new(PageTexture.Create(device, width, height), width, height));
        Pixels += width * height;
        return pages[^1];
    }
}
