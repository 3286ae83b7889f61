namespace Vexo.Backend.Browser;

/// <summary>The browser inside an iOS app. Nothing in the game uses this file.</summary>
public sealed class SFSafariViewBrowser : IBrowser
{
    public void OpenURL(string url, bool autoClose, bool fullscreen) => SFSafariView.LaunchUrl(url, autoClose, fullscreen);
    public void Dismiss() => SFSafariView.Dismiss();
    public void ClearBrowsingData() => SFSafariView.ClearBrowsingData();
}

/// <summary>The calls to that browser. On every system that the game is built for so far, they do nothing.</summary>
public static class SFSafariView
{
    public static void LaunchUrl(string url, bool autoClose, bool fullscreen) { }
    public static void Dismiss() { }
    public static void ClearBrowsingData() { }
}
