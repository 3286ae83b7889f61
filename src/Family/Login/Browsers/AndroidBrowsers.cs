using Vexo.Backend.Browser;

namespace Zumlo.Family.Login;

/// <summary>A browser inside the app, whose page leaves the sign-in with Google to the device.</summary>
public interface IBrowserWithGoogleSignIn
{
    void NotifyGoogleAuthToken(string token, string email);
    void NotifyGoogleAuthError(string error);
}

/// <summary>Shows the page in a tab of the device's browser, over the app.</summary>
public sealed class AndroidBrowserChromeCustomTabs : IBrowser
{
    const string pluginName = "com.zumlo.zumlofamily.browser.AndroidChromeCustomTabs";

    public void OpenURL(string url, bool autoClose, bool fullscreen)
    {
        Log.Info($"AndroidBrowserChromeCustomTabs.OpenURL:{UrlPath.WithoutQuery(url)}");
        AndroidPlugin.Call(pluginName, "showWebView", (_, activity) => [activity, url, autoClose]);
    }

    public void Dismiss() => AndroidPlugin.Call(pluginName, "closeWebView", static (_, _) => []);

    public void ClearBrowsingData() { }
}

/// <summary>Shows the page in a view of the app's own that fills the screen, or else in the system's browser.</summary>
public sealed class AndroidBrowserWithGoogleSignIn : IBrowser, IBrowserWithGoogleSignIn
{
    const string pluginName = "com.zumlo.zumlofamily.browser.AndroidBrowserWithGoogleSignIn";

    bool usingFullscreen;

    public void OpenURL(string url, bool autoClose, bool fullscreen)
    {
        usingFullscreen = fullscreen;
        if (fullscreen)
            CallPluginMethod("showWebView", url, autoClose);
        else
            World.Current.Application.OpenPage(url);
    }

    public void Dismiss() => CallPluginMethod("closeWebView");
    public void ClearBrowsingData() => CallPluginMethod("clearBrowsingData");
    public void EscapeKeyPressed() => CallPluginMethod("escapeKeyPressed");
    public void NotifyGoogleAuthToken(string token, string email) => CallPluginMethod("notifyGoogleAuthToken", token, email);

    public void NotifyGoogleAuthError(string error)
    {
        Log.Info($"AndroidBrowserWithGoogleSignIn NotifyGoogleAuthError:{error}");
        CallPluginMethod("notifyGoogleAuthError", error);
    }

    void CallPluginMethod(string method, params object?[] arguments)
    {
        if (!usingFullscreen)
            return;
        AndroidPlugin.Call(pluginName, method, (pluginClass, activity) =>
        {
            pluginClass.Set("mainActivity", activity);
            Log.Info($"CallPluginMethod:{method}  --pluginClass:{pluginClass}");
            return arguments;
        });
    }
}
