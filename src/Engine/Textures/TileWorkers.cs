using System.Collections.Concurrent;

namespace Quillfen.Engine;

/// <summary>A tile that was drawn. Neither pixels nor a fault: there is nothing to see in it.</summary>
readonly record struct DrawnTile(Tile Tile, PixelBlock? Pixels, Exception? Fault, bool CameTooLate);

/// <summary>Draws tiles beside the main loop, in the order in which they were asked for.</summary>
sealed class TileWorkers
{
    /// <summary>Drawn tiles that may wait to be taken: more would only fill memory.</summary>
    const int MostWaiting = 8;

    /// <summary>Frames after which nobody waits any more for a tile that was asked for.</summary>
    const int Patience = 30;

    readonly ConcurrentQueue<Tile> asked = new();
    readonly ConcurrentQueue<DrawnTile> drawn = new();
    long frame;
    int workers;
    volatile int mostWorkers = WorkersFor(Haste.Covered);

    public void BeginFrame(long number, Haste haste)
    {
        Volatile.Write(ref frame, number);
        mostWorkers = WorkersFor(haste);
        // Workers stop when many tiles wait to be taken, or just when something new was asked for.
        for (var i = Math.Min(asked.Count, mostWorkers); i > 0; i--)
            Start();
    }

    public void Ask(Tile tile)
    {
        asked.Enqueue(tile);
        Start();
    }

    public bool TryTake(out DrawnTile next)
    {
        if (!drawn.TryDequeue(out next))
            return false;
        if (!asked.IsEmpty)
            Start(); // there is room again
        return true;
    }

    public void Stop() => asked.Clear();

    // PERF: drawing the frames by software needs the cores too. With all of them at work on tiles, a frame takes five times as long.
    static int WorkersFor(Haste haste) =>
        Math.Max(1, haste switch { Haste.None => 1, Haste.Missed => Environment.ProcessorCount / 2, _ => Environment.ProcessorCount - 1 });

    void Start()
    {
        if (Volatile.Read(ref workers) >= mostWorkers)
            return;
        Interlocked.Increment(ref workers);
        Task.Run(Work);
    }

    // Runs beside the main loop and touches nothing of it but the two queues.
    void Work()
    {
        while (drawn.Count < MostWaiting && Volatile.Read(ref workers) <= mostWorkers && asked.TryDequeue(out var tile))
        {
            drawn.Enqueue(Draw(tile));
            SpareMemory.SweepAfterTile();
        }
        Interlocked.Decrement(ref workers);
    }

    DrawnTile Draw(Tile tile)
    {
        if (tile.LastWanted < Volatile.Read(ref frame) - Patience)
            return new(tile, null, null, CameTooLate: true);
        try
        {
            return new(tile, Rasterizer.Draw(tile), null, false);
        }
        catch (Exception e)
        {
            return new(tile, null, e, false);
        }
    }
}
