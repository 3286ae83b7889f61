using System.ComponentModel;
using System.Diagnostics;

namespace Quillfen.Engine;

/// <summary>Shows web pages in the system's own browser.</summary>
static class Browser
{
    /// <summary>How the opener of a Linux desktop ends if it finds no program for a page.</summary>
    const int NoProgram = 3;

    public static void Open(string address)
    {
        // Whatever else stood here the system would run.
        if (!Uri.TryCreate(address, UriKind.Absolute, out var page) || page.Scheme is not ("https" or "http" or "macappstore"))
            throw new ArgumentException($"\"{address.Split('?')[0]}\" is no web page.", nameof(address));
        try
        {
            Watch(Process.Start(new ProcessStartInfo(page.AbsoluteUri) { UseShellExecute = true }), page).Forget("the opening of a web page");
        }
        catch (Win32Exception e)
        {
            // A query can hold a sign-in, and the system's message quotes it.
            Miss(page, new Win32Exception(e.NativeErrorCode).Message);
        }
    }

    static async Task Watch(Process? opener, Uri page)
    {
        using (opener)
        {
            if (opener == null || !OperatingSystem.IsLinux())
                return;
            await opener.WaitForExitAsync();
            if (opener.ExitCode == NoProgram)
                Miss(page, "there is none");
        }
    }

    static void Miss(Uri page, string reason)
    {
        Log.Warning($"No browser opens {page.GetLeftPart(UriPartial.Path)}: {reason}");
        World.Current.Application.MissPage(page.AbsoluteUri);
    }
}
