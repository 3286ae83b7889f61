using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>What is known of the machine, for a report of trouble.</summary>
public static class Device
{
    public static string OperatingSystem => RuntimeInformation.OSDescription;
    public static string Name => Environment.MachineName;

    /// <summary>A desktop has no model that all systems would tell.</summary>
    public static string Model => $"PC ({RuntimeInformation.OSArchitecture})";

    public static string Processor => $"{RuntimeInformation.ProcessArchitecture}, {Environment.ProcessorCount} cores";
    public static int MemoryMegabytes => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>Known once a window is open.</summary>
    public static GraphicsFacts Graphics { get; private set; } = new("Null", "", "", "");

    internal static unsafe void ReadGraphics()
    {
        const int vendor = 0x1F00, renderer = 0x1F01, version = 0x1F02;
        var getString = Sdl.SDL_GL_GetProcAddress("glGetString");
        Graphics = new("OpenGL", Ask(renderer), Ask(vendor), Ask(version));

        string Ask(int fact) => Marshal.PtrToStringUTF8(((delegate* unmanaged<int, nint>)getString)(fact)) ?? "";
    }
}

/// <summary>What draws the pictures. OpenGL does not tell the size of its memory, which then stays 0.</summary>
public sealed record GraphicsFacts(string Type, string Name, string Vendor, string Version, int MemoryMegabytes = 0);
