using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Quillfen.Engine;

/// <summary>
/// Tells when the X server of Linux goes, as it often does first when the computer shuts down, or when somebody takes the window away.
/// The program ends after this: all that must be saved is saved before the listener returns.
/// </summary>
sealed unsafe partial class XServer : IDisposable
{
    const string X11 = "libX11.so.6";
    const byte BadWindow = 3, BadDrawable = 9;

    static XServer? current;

    readonly Action listener;
    readonly delegate* unmanaged[Cdecl]<nint, Refusal*, int> refusalsBefore;
    readonly delegate* unmanaged[Cdecl]<nint, int> endBefore;

    public XServer(Action listener)
    {
        this.listener = listener;
        current = this;
        refusalsBefore = XSetErrorHandler(&HearRefusal);
        endBefore = XSetIOErrorHandler(&HearEnd);
    }

    /// <summary>The number of the window that must not go.</summary>
    public nint? Window { get; set; }

    public void Dispose()
    {
        _ = XSetErrorHandler(refusalsBefore);
        _ = XSetIOErrorHandler(endBefore);
        current = null;
    }

    // Else any refused request would end the program, even one about a screen that was just switched off.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int HearRefusal(nint _, Refusal* refused)
    {
        if (refused->Reason is BadWindow or BadDrawable && refused->Thing == current?.Window)
            End();
        return 0;
    }

    // Its library ends the program if this returns.
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int HearEnd(nint _)
    {
        End();
        return 0;
    }

    // At once: an end in good order takes the libraries away below the thread that still listens for headsets.
    static void End()
    {
        current?.listener();
        ExitAtOnce(0);
    }

    [LibraryImport("libc", EntryPoint = "_exit")]
    private static partial void ExitAtOnce(int code);

    [LibraryImport(X11)]
    private static partial delegate* unmanaged[Cdecl]<nint, Refusal*, int> XSetErrorHandler(delegate* unmanaged[Cdecl]<nint, Refusal*, int> handler);

    [LibraryImport(X11)]
    private static partial delegate* unmanaged[Cdecl]<nint, int> XSetIOErrorHandler(delegate* unmanaged[Cdecl]<nint, int> handler);

    /// <summary>What Xlib calls an XErrorEvent.</summary>
    [StructLayout(LayoutKind.Explicit)]
    struct Refusal
    {
        [FieldOffset(16)] public nint Thing;
        [FieldOffset(32)] public byte Reason;
    }
}
