using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>How badly pixels are needed.</summary>
enum Haste
{
    /// <summary>They are made in advance, or coarser ones will do meanwhile: the game must not feel it.</summary>
    None,

    /// <summary>They are missing in the picture or will be in a moment, or something waits for them.</summary>
    Missed,

    /// <summary>Nobody plays before they are there: a cover waits for them, or the first picture.</summary>
    Covered,
}

/// <summary>
/// Sees to it that pictures have pixels: tasks make them side by side, the main loop brings a few
/// milliseconds' worth a frame into textures, and what was long unseen goes when memory is short.
/// </summary>
sealed class PixelStore(GraphicsDevice device) : IDisposable
{
    /// <summary>Pages for so many windows full of pixels may exist before unseen ones go. A landscape with all that stands in it needs eight.</summary>
    const int WindowsKept = 9;

    /// <summary>So many tiles leave memory behind that is worth giving back.</summary>
    const int LargeLoad = 20;

    /// <summary>What was seen in the last half second is about to be seen again.</summary>
    const int LongUnseen = 30;

    /// <summary>A text that changed leaves its old pixels behind: they go after this many frames.</summary>
    const int QuickLife = 120;

    const int SmallDrawsBeforeShrinking = 30;

    /// <summary>In a picture that is less wide, nothing can be told apart.</summary>
    const int FewestPixels = 8;

    /// <summary>Frames in which the next notch of a wheel may still come.</summary>
    const int ZoomPause = 15;

    /// <summary>Without it no pixels would be small enough for a thing that has shrunk to nothing, and ever new ones would be made.</summary>
    const float SmallestScale = 0.01f;

    /// <summary>After so many frames all that is still in use was wanted again.</summary>
    const int FramesToTell = 3;

    readonly Atlas atlas = new(device);
    readonly List<Tile> kept = [];
    readonly HashSet<Picture> read = [];
    readonly TileWorkers workers = new();
    long frame = 1, unloaded, zoomEnds, pixelsAtLastCount;
    Haste haste, nextHaste;
    int uploaded;

    /// <summary>The pixels of all pages, with their gaps.</summary>
    public long Held => atlas.Pixels;

    /// <summary>In pixels. The texts and buttons of a tiny window still need their room.</summary>
    public long Budget => (long)WindowsKept * Math.Max(device.Viewport.Width * device.Viewport.Height, 1280 * 720);

    /// <summary>Of this frame.</summary>
    double UploadMilliseconds => haste switch { Haste.None => 2, Haste.Missed => 5, _ => 30 };

    public void BeginFrame()
    {
        (haste, nextHaste) = (nextHaste, Haste.None);
        workers.BeginFrame(++frame, haste);
        if (haste == Haste.Covered && SpareMemory.HasPiledUp)
            SpareMemory.GiveBack();
        Upload();
        if (frame % QuickLife == 0)
            Free(static (tile, last) => tile.Raster.Picture.IsQuick && tile.LastWanted <= last, frame - QuickLife);
        if (frame == unloaded + FramesToTell)
            FreeLastView();
        if (frame % LongUnseen == 0 || Held > pixelsAtLastCount)
            KeepBudget();
    }

    /// <summary>A scene or a view has gone: what the next frames do not want either was its own.</summary>
    public void FreeUnseenSoon() => unloaded = frame;

    /// <summary>Holds for the next frame.</summary>
    public void Hurry(Haste wanted) => nextHaste = wanted > nextHaste ? wanted : nextHaste;

    public void Zooming() => zoomEnds = frame + ZoomPause;

    public void GiveBackSpareMemory()
    {
        if (uploaded <= LargeLoad)
            return;
        uploaded = 0;
        SpareMemory.GiveBack();
    }

    /// <summary>
    /// The pixels that suit a picture in this view. Asks for those that are missing;
    /// until they are there, those of another size must do, as far as they reach.
    /// </summary>
    /// <param name="mayMove">Then also what lies beside the window is made.</param>
    public Raster Choose(Picture picture, in Viewpoint view, in Matrix3x2 toPixels, out bool ready, bool mayMove = true)
    {
        var scale = ScaleOf(toPixels) / view.Zoom; // a camera that comes near for a moment enlarges the pixels that are there
        if (frame < zoomEnds && picture.Rasters.Count > 0)
            scale = Math.Min(scale, Math.Max(view.Scale, scale / 2));
        mayMove &= haste != Haste.Covered; // while the cover lifts there is time for that
        var best = Suitable(picture, Math.Clamp(scale, SmallestScale, picture.FinestScale), view.Scale);
        picture.LastWanted = frame;
        var (chosen, most) = (best, Want(best, view, toPixels, mayMove, ask: true));
        if (most < 1)
            foreach (var other in picture.Rasters)
                if (other != best && Want(other, view, toPixels, mayMove, ask: false) is var share && share > most)
                    (chosen, most) = (other, share);
        ready = most == 1;
        return chosen;
    }

    public void Dispose()
    {
        workers.Stop();
        atlas.Dispose();
    }

    static float ScaleOf(in Matrix3x2 toPixels) => MathF.Sqrt(Math.Max(
        toPixels.M11 * toPixels.M11 + toPixels.M12 * toPixels.M12,
        toPixels.M21 * toPixels.M21 + toPixels.M22 * toPixels.M22));

    static Raster Suitable(Picture picture, float scale, float usualScale)
    {
        Raster? best = null;
        foreach (var raster in picture.Rasters)
            if (raster.Scale >= scale * 0.95f && (best == null || raster.Scale < best.Scale))
                best = raster;
        if (best != null && !IsTooFine(best, scale))
            return best;
        picture.SmallDraws = 0;

        // A thing that pops up starts tiny and is large a moment later.
        var least = picture.Rasters.Count == 0 ? usualScale / 2 : 0;
        var steps = MathF.Ceiling(2 * MathF.Log2(Math.Max(scale, least) / usualScale) - 0.1f);
        var added = new Raster(picture, Math.Min(usualScale * MathF.Pow(2, steps / 2), picture.FinestScale));
        picture.Rasters.Add(added);
        return added;
    }

    // Shrinking by half looks good, and more than that may be the start of a growth: wait and see. A thing that can hardly be seen
    // is away and will pop up again: of the few pixels that suit it now nothing but a blot could be drawn until others are made.
    // But a landscape that is zoomed out would meanwhile fill the window with four times the pixels that it shows.
    static bool IsTooFine(Raster raster, float scale) =>
        raster.IsLandscape ? raster.Scale > scale * 1.5f
        : raster.Scale > scale * 2.1f && scale * raster.Picture.Bounds.Width >= FewestPixels && ++raster.Picture.SmallDraws >= SmallDrawsBeforeShrinking;

    /// <summary>Keeps the tiles in and near the view, and tells which share of those in it is there.</summary>
    float Want(Raster raster, in Viewpoint view, in Matrix3x2 toPixels, bool mayMove, bool ask)
    {
        // Landscapes move: as much beside the window is made in advance as of the things that stand in them. Less where the pixels are finer than the window's.
        var ahead = mayMove ? view.Size.Y * new Vector2(0.5f, 0.25f) * Math.Min(1, ScaleOf(toPixels) / raster.Scale) : default;
        var (shown, missing) = (0, 0);
        foreach (var tile in raster.Tiles)
        {
            if (raster.IsCut && !view.Shows(tile.Area, toPixels, ahead))
                continue;
            if (ask || tile.State == TileState.Ready)
                tile.LastWanted = frame;
            if (ask && tile.State == TileState.Unknown)
                Ask(tile);
            if (raster.IsCut && !view.Shows(tile.Area, toPixels, default))
                continue;
            shown++;
            missing += tile.State == TileState.Ready ? 0 : 1;
        }
        return missing == 0 ? 1 : 1 - (float)missing / shown;
    }

    void Ask(Tile tile)
    {
        tile.State = TileState.Asked;
        if (tile.Raster.Picture.IsQuick)
            Keep(tile, Rasterizer.Draw(tile));
        else
        {
            read.Add(tile.Raster.Picture);
            workers.Ask(tile);
        }
    }

    void Upload()
    {
        var start = Stopwatch.GetTimestamp();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < UploadMilliseconds && workers.TryTake(out var next))
            if (next.CameTooLate)
                next.Tile.State = TileState.Unknown;
            else
            {
                if (next.Fault != null)
                    Report(next.Fault, next.Tile.Raster.Picture);
                Keep(next.Tile, next.Pixels);
                uploaded++;
            }
    }

    static void Report(Exception fault, Picture picture)
    {
        if (!picture.IsBroken)
            Log.Error(fault.Message);
        picture.IsBroken = true;
    }

    void Keep(Tile tile, PixelBlock? pixels)
    {
        tile.State = TileState.Ready;
        kept.Add(tile);
        if (pixels == null)
            return;
        tile.Region = atlas.Add(pixels);
        tile.Shown = tile.Raster.ToPicture(pixels.Area);
        pixels.Dispose();
    }

    void FreeLastView()
    {
        Free(static (tile, last) => tile.LastWanted <= last, unloaded);
        foreach (var picture in read.Where(static picture => picture.Rasters.Count == 0).ToList())
        {
            picture.Unload();
            read.Remove(picture);
        }
    }

    void KeepBudget()
    {
        // First what a landscape in view has left behind: the stretches and the sizes that the camera has passed.
        if (Held > Budget)
            Free(static (tile, frames) => tile.Raster.IsCut && tile.LastWanted < tile.Raster.Picture.LastWanted - frames, Renderer.FramesPerLookAside);
        while (Held > Budget && LongestUnseenPage() is { } page && page.LastWanted < frame - LongUnseen)
            Free(static (tile, page) => tile.Region?.Page == page, page);
        // Every page holds something that is in view. Gaps at least spare the next one.
        if (Held > Math.Max(Budget, pixelsAtLastCount))
            Free(static (tile, last) => tile.LastWanted < last, frame - LongUnseen);
        pixelsAtLastCount = Held;
    }

    AtlasPage? LongestUnseenPage()
    {
        foreach (var tile in kept)
            if (tile.Region?.Page is { } page)
                page.LastWanted = Math.Max(page.LastWanted, tile.LastWanted);
        return atlas.Pages.MinBy(static page => page.LastWanted);
    }

    void Free<T>(Func<Tile, T, bool> isOver, T limit)
    {
        foreach (var tile in kept)
            if (isOver(tile, limit))
                Free(tile);
        kept.RemoveAll(static tile => tile.State == TileState.Unknown);
    }

    void Free(Tile tile)
    {
        tile.State = TileState.Unknown;
        if (tile.Region != null)
            atlas.Remove(tile.Region);
        tile.Region = null;
        var raster = tile.Raster;
        if (Array.TrueForAll(raster.Tiles, static one => one.State == TileState.Unknown))
            raster.Picture.Rasters.Remove(raster);
    }
}
