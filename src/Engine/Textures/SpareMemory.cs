using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>
/// After many pictures were drawn side by side, the C library of Linux keeps the memory for each of the threads:
/// twenty megabytes after a landscape. This gives it back to the system.
/// </summary>
static unsafe class SpareMemory
{
    // The library's numbers for its options.
    const int TrimThreshold = -1, MapThreshold = -3;

    // Tiles and their textures are large blocks: they go straight back. What is kept of the smaller ones is kept for each thread.
    // PERF: drawing by software takes and frees smaller blocks in every frame. Fetching those from the system each time costs two milliseconds.
    const int LargeBlock = 128 << 10, MostKept = 512 << 10;

    const int MostGarbage = 4 << 20, MostGrowth = 6 << 20;

    const int TilesPerTrim = 16;

    static readonly delegate* unmanaged<nint, int> trim = (delegate* unmanaged<nint, int>)Find("malloc_trim");
    static readonly delegate* unmanaged<int, int, int> setOption = (delegate* unmanaged<int, int, int>)Find("mallopt");

    static long allocatedAtCollection, tiles;

    // What the collector held after the last giving back. Until then: about what a game needs.
    static long heldAtRest = 12 << 20;

    public static int TimesGivenBack { get; private set; }

    /// <summary>Large pictures are still being read when a short collection comes, and it keeps all that it finds of them.</summary>
    public static bool HasPiledUp => HeldByCollector > heldAtRest + MostGrowth;

    static long HeldByCollector => GC.GetGCMemoryInfo().TotalCommittedBytes;

    /// <summary>Left to itself, the library learns from the first large block that is freed to keep all later ones.</summary>
    public static void NeverKeepLargeBlocks()
    {
        if (setOption == null)
            return;
        setOption(MapThreshold, LargeBlock);
        setOption(TrimThreshold, MostKept);
    }

    /// <summary>For the thread that has just drawn a tile: the main loop goes on meanwhile, but for a short collection.</summary>
    public static void SweepAfterTile()
    {
        // PERF: reading pictures leaves much garbage, and the runtime would let forty megabytes of it pile up.
        var (last, now) = (Volatile.Read(ref allocatedAtCollection), GC.GetTotalAllocatedBytes());
        if (now - last > MostGarbage && Interlocked.CompareExchange(ref allocatedAtCollection, now, last) == last)
            GC.Collect(1);
        if (Interlocked.Increment(ref tiles) % TilesPerTrim == 0)
            Trim();
    }

    /// <summary>Stops all threads for several frames: only for moments in which nobody plays.</summary>
    public static void GiveBack()
    {
        TimesGivenBack++;
        // What the pictures were read from is freed only when nobody can reach it any more.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        heldAtRest = HeldByCollector;
        Trim();
    }

    static void Trim()
    {
        if (trim != null)
            trim(0);
    }

    // Other systems, and other C libraries, have no such function.
    static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out var found) ? found : 0;
}
