using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>A rectangle of an atlas page that belongs to one tile.</summary>
sealed record AtlasRegion(AtlasPage Page, int X, int Y, int Width, int Height)
{
    /// <summary>Null: nothing is known about its solid parts.</summary>
    public SolidMap? Solid { get; set; }
}

/// <summary>Packs many small pictures into few large textures, so that a scene takes few drawing calls.</summary>
sealed class Atlas(GraphicsDevice device) : IDisposable
{
    const int LargestSmall = 300;

    readonly List<AtlasPage> pages = [];

    /// <summary>A page takes its whole memory as long as one region lies on it.</summary>
    public IReadOnlyList<AtlasPage> Pages => pages;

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
    }

    public void Dispose()
    {
        foreach (var page in pages)
            page.Texture.Dispose();
    }

    AtlasRegion Place(int width, int height)
    {
        var isLarge = width > LargestSmall || height > LargestSmall;
        // Rather waste a part of a shelf than open another page.
        foreach (var mayWaste in stackalloc[] { false, true })
            foreach (var page in pages)
                if (page.IsForLarge == isLarge && page.TryPlace(width, height, mayWaste) is { } region)
                    return region;
        var added = new AtlasPage(PageTexture.Create(device, AtlasPage.Width, AtlasPage.Height), isLarge);
        pages.Add(added);
        return added.TryPlace(width, height, mayWaste: false) ?? throw new ArgumentException($"{width} x {height} pixels are too many for a page.");
    }
}
