using SkiaSharp;

namespace Quillfen.Engine;

/// <summary>
/// Something flat to look at. Its size is known at once; its pixels are made when it is about to be seen,
/// as large as the window needs them.
/// </summary>
public abstract class Picture
{
    /// <summary>Stands for what is missing or empty.</summary>
    public static Picture Nothing { get; } = new EmptyPicture();

    /// <summary>Extent in world units around the picture's own origin.</summary>
    public abstract Box Bounds { get; }

    internal bool IsEmpty => IsBroken || Bounds.Width <= 0 || Bounds.Height <= 0;

    /// <summary>More pixels than this for a world unit show nothing new.</summary>
    internal virtual float FinestScale => float.MaxValue;

    /// <summary>Whether it is drawn so fast that it need not wait for a task.</summary>
    internal virtual bool IsQuick => false;

    /// <summary>Its pixels in the sizes that were needed so far.</summary>
    internal List<Raster> Rasters { get; } = [];

    /// <summary>Its file was broken: that was said once, and nothing is drawn.</summary>
    internal bool IsBroken { get; set; }

    /// <summary>Last frame in which somebody wanted to see any of it.</summary>
    internal long LastWanted { get; set; }

    /// <summary>How often it was drawn much smaller than its pixels are.</summary>
    internal int SmallDraws { get; set; }

    /// <summary>Draws onto a canvas in world units, y pointing down. May run on any thread.</summary>
    internal abstract void Draw(SKCanvas canvas);

    /// <summary>The view that showed it has gone: it may forget what it has read.</summary>
    internal virtual void Unload() { }

    sealed class EmptyPicture : Picture
    {
        public override Box Bounds => default;
        internal override void Draw(SKCanvas canvas) { }
    }
}
