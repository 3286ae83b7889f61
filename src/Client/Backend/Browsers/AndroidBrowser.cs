namespace Vexo.Backend.Browser;

/// <summary>The system's browser, or for a full screen a plugin's view inside the app.</summary>
public sealed class AndroidBrowser : IBrowser
{
    const string pluginName = "vexo.backend.browser.AndroidEmbeddedBrowser";

    bool usingFullscreen;

    public void OpenURL(string url, bool autoClose, bool fullscreen)
    {
        usingFullscreen = fullscreen;
        if (fullscreen)
            CallPluginMethod("showWebView", url, autoClose);
        else
            World.Current.Application.OpenPage(url);
    }

    public void Dismiss()
    {
        if (usingFullscreen)
            CallPluginMethod("closeWebView");
    }

    public void ClearBrowsingData()
    {
        if (usingFullscreen)
            CallPluginMethod("clearBrowsingData");
    }

    static void CallPluginMethod(string method, params object?[] arguments) => AndroidPlugin.Call(pluginName, method, (pluginClass, activity) =>
    {
        pluginClass.Set("mainActivity", activity);
        return arguments;
    });
}
