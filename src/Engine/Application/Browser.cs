using System.ComponentModel;
using System.Diagnostics;

namespace Quillfen.Engine;

/// <summary>Shows web pages in the system's own browser.</summary>
static class Browser
{
    public static void Open(string address)
    {
        // Whatever else stood here the system would run.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http" or "macappstore"))
            throw new ArgumentException($"\"{address.Split('?')[0]}\" is no web page.", nameof(address));
        try
        {
            Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true })?.Dispose();
        }
        catch (Win32Exception e)
        {
            // A query can hold a sign-in, and the system's message quotes it.
            Log.Warning($"No browser opens {page.GetLeftPart(UriPartial.Path)}: {new Win32Exception(e.NativeErrorCode).Message}");
        }
    }
}
