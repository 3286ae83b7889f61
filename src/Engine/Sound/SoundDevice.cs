using System.Runtime.InteropServices;
using Microsoft.Xna.Framework.Audio;

namespace Quillfen.Engine;

/// <summary>
/// Headsets are plugged in and pulled out while children play. MonoGame asks for a device once and stays with it, even when it is gone.
/// So this looks every second, beside the game, where the sound belongs, and tells OpenAL, which MonoGame plays through.
/// </summary>
sealed partial class SoundDevice : IDisposable
{
    const string OpenAL = "openal";
    const int Connected = 0x313, AllDevices = 0x1013;

    /// <summary>How long the end of the game waits for a look: a system may take its time to open a device.</summary>
    static readonly TimeSpan longestLook = TimeSpan.FromSeconds(2);

    readonly PeriodicTimer everySecond = new(TimeSpan.FromSeconds(1));
    readonly Task watch;
    bool isInitialized;
    int openings;
    volatile int opening;
    string? choice;

    public SoundDevice()
    {
        // OpenAL would rather speak PipeWire's own language, and then never notices that the server has gone. All such servers know Pulse.
        if (OperatingSystem.IsLinux())
            _ = setenv("ALSOFT_DRIVERS", "pulse,", 0);
        Alsa.Silence();
        watch = Task.Run(Watch);
    }

    /// <summary>Tells one opening from the next: what played before has fallen silent. It is 0 while nothing can be heard.</summary>
    public int Opening => opening;

    public void Dispose()
    {
        everySecond.Dispose();
        watch.Wait(longestLook);
    }

    async Task Watch()
    {
        try
        {
            do
                Look();
            while (await everySecond.WaitForNextTickAsync());
        }
        // The device went in the very moment that MonoGame asked for it, and it never asks again; or the system has no OpenAL.
        catch (Exception e) when (e is NoAudioHardwareException or DllNotFoundException) { }
    }

    void Look()
    {
        if (!IsConnected)
        {
            opening = 0;
            Alsa.ForgetServer();
        }
        var before = choice;
        choice = Marshal.PtrToStringUTF8(alcGetString(0, AllDevices)); // the system's own choice comes first
        if (opening != 0 && choice == before)
            return;
        if (isInitialized)
            Reopen();
        else
            Initialize();
        // Asked again, since Windows also opens what then fails at once.
        if (opening == 0 && IsConnected)
            opening = ++openings;
    }

    /// <summary>MonoGame tries only once, so it is asked when it will succeed.</summary>
    void Initialize()
    {
        var device = alcOpenDevice(0);
        var context = alcCreateContext(device, 0);
        alcDestroyContext(context);
        _ = alcCloseDevice(device);
        if (context == 0)
            return;
        SoundEffect.Initialize();
        isInitialized = true;
    }

    /// <summary>Moves all that plays to the device that the system chooses now. The OpenAL of an older system cannot.</summary>
    static unsafe void Reopen()
    {
        if (alcGetProcAddress(0, "alcReopenDeviceSOFT") is var reopen and not 0)
            ((delegate* unmanaged[Cdecl]<nint, nint, nint, byte>)reopen)(Device, 0, 0);
    }

    /// <summary>MonoGame's, or 0.</summary>
    static nint Device => alcGetContextsDevice(alcGetCurrentContext());

    static bool IsConnected
    {
        get
        {
            var answer = 0; // stays, if there is no device to ask
            alcGetIntegerv(Device, Connected, 1, ref answer);
            return answer != 0;
        }
    }

    [LibraryImport(OpenAL)]
    private static partial nint alcOpenDevice(nint name);

    [LibraryImport(OpenAL)]
    private static partial byte alcCloseDevice(nint device);

    [LibraryImport(OpenAL)]
    private static partial nint alcCreateContext(nint device, nint attributes);

    [LibraryImport(OpenAL)]
    private static partial void alcDestroyContext(nint context);

    [LibraryImport(OpenAL)]
    private static partial nint alcGetCurrentContext();

    [LibraryImport(OpenAL)]
    private static partial nint alcGetContextsDevice(nint context);

    [LibraryImport(OpenAL)]
    private static partial void alcGetIntegerv(nint device, int what, int size, ref int value);

    [LibraryImport(OpenAL)]
    private static partial nint alcGetString(nint device, int what);

    [LibraryImport(OpenAL, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint alcGetProcAddress(nint device, string function);

    // The runtime's own way to set a variable does not reach libraries in C.
    [LibraryImport("libc", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int setenv(string name, string value, int overwrite);
}
