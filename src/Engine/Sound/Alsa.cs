using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>Linux: the system's own sound library. Whoever starts without a sound server plays through it ever after.</summary>
static unsafe class Alsa
{
    const string Library = "libasound.so.2";

    /// <summary>Without a sound device it fills the console, where our own line is enough.</summary>
    public static void Silence()
    {
        if (Find("snd_lib_error_set_handler") is var setHandler and not 0)
            ((delegate* unmanaged<delegate* unmanaged<byte*, int, byte*, int, byte*, void>, int>)setHandler)(&Ignore);
    }

    /// <summary>It asks only once whether a sound server runs, and would never hear of one that starts later.</summary>
    public static void ForgetServer()
    {
        if (Find("snd_config_update_free_global") is var forget and not 0)
            ((delegate* unmanaged<int>)forget)();
    }

    static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad(Library, out var library) && NativeLibrary.TryGetExport(library, function, out var found) ? found : 0;

    [UnmanagedCallersOnly]
    static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }
}
