using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using static Quillfen.Engine.Sdl;

namespace Quillfen.Engine;

/// <summary>
/// Tells when Windows is closed down or its user logs off. A program with a window gets no signal then, and may be ended
/// as soon as its window has answered: all that must be saved is saved before the listener returns.
/// </summary>
sealed unsafe class SessionEnd : IDisposable
{
    const uint SystemMessage = 0x201, EndOfSession = 0x16;
    const int On = 1;

    static Action? listener;

    public SessionEnd(Action listener)
    {
        SessionEnd.listener = listener;
        _ = SDL_EventState(SystemMessage, On);
        SDL_AddEventWatch(&Hear, 0);
    }

    public void Dispose()
    {
        SDL_DelEventWatch(&Hear, 0);
        listener = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Hear(nint _, nint told)
    {
        var happened = (Event*)told;
        // It also comes, with a 0, when another program has kept the session from ending.
        if (happened->Type == SystemMessage && happened->Message->Kind == EndOfSession && happened->Message->Parameter != 0)
            listener?.Invoke();
        return 1;
    }

    [StructLayout(LayoutKind.Explicit)]
    struct Event
    {
        [FieldOffset(0)] public uint Type;
        [FieldOffset(8)] public Message* Message;
    }

    /// <summary>A message of Windows, as SDL hands it on.</summary>
    [StructLayout(LayoutKind.Explicit)]
    struct Message
    {
        [FieldOffset(16)] public uint Kind;
        [FieldOffset(24)] public nint Parameter;
    }
}
