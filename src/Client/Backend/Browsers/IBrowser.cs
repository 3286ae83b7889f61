namespace Vexo.Backend.Browser;

/// <summary>Shows the pages of signing in and out.</summary>
public interface IBrowser
{
    void OpenURL(string url, bool autoClose, bool fullscreen);

    /// <summary>Closes the page, if this browser can.</summary>
    void Dismiss();

    /// <summary>Forgets cookies and sessions, if this browser keeps its own.</summary>
    void ClearBrowsingData();
}

public static class BrowserUtils
{
    /// <summary>The one browser of the program. The first one also serves a desktop, where nothing is shown inside the app.</summary>
    public static IBrowser PlatformBrowser { get; set; } = new AndroidBrowser();
}

/// <summary>Always the system's own browser.</summary>
public sealed class DefaultBrowser : IBrowser
{
    public void OpenURL(string url, bool autoClose, bool fullscreen) => World.Current.Application.OpenPage(url);
    public void Dismiss() { }
    public void ClearBrowsingData() { }
}
