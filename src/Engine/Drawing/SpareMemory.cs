using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>
/// After many pictures were drawn side by side, the C library of Linux keeps the memory for each of the threads:
/// twenty megabytes after a landscape. This gives it back to the system.
/// </summary>
static unsafe class SpareMemory
{
    static readonly delegate* unmanaged<nint, int> trim = Find();

    public static void GiveBack()
    {
        // What the pictures were read from is freed only when nobody can reach it any more.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        if (trim != null)
            trim(0);
    }

    // Other systems, and other C libraries, have no such function.
    static delegate* unmanaged<nint, int> Find() =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), "malloc_trim", out var found)
            ? (delegate* unmanaged<nint, int>)found
            : null;
}
