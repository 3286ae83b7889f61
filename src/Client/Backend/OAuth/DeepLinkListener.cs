using System.Text.RegularExpressions;

namespace Vexo.Backend.OAuth;

/// <summary>Reads the answer of a sign-in from a link with which the system opens the app.</summary>
public class DeepLinkListener : Component
{
    readonly List<string> schemesToIgnore = [], urlsToIgnore = [];

    public event AuthorizationCodeEvent? AuthorizationCodeReceived;
    public event AuthorizationRefusalEvent? AuthorizationRefused;

    /// <summary>A value of the query as it stands there; empty without one.</summary>
    public static string GetParameterValueFromUrl(string url, string name) => url.Contains(name, StringComparison.Ordinal)
        ? Regex.Match(url, $"[?&]{Regex.Escape(name)}=([^=?&]*)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant).Groups[1].Value
        : "";

    public void IgnoreScheme(string scheme) => schemesToIgnore.Add(scheme);
    public void IgnoreUrl(string url) => urlsToIgnore.Add(url);

    public void URLOpened(string url)
    {
        var (code, state, error) = (Value("code"), Value("state"), Value("error"));
        var hasCode = !string.IsNullOrWhiteSpace(code);
        if (!hasCode && error.Length == 0)
            return;
        Log.Info($"DeepLinkListener.URLOpened code: {(hasCode ? "(present)" : "(refused)")}");
        Log.Info($"DeepLinkListener.URLOpened state: {state}");

        if (urlsToIgnore.Contains(url))
            Log.Info($"DeepLinkListener.URLOpened ignoring url: {url.Split('?', '&')[0]}");
        else if (Uri.TryCreate(url, UriKind.Absolute, out var uri) && schemesToIgnore.Contains(uri.Scheme))
            Log.Info($"DeepLinkListener.URLOpened ignoring uri.Scheme: {uri.Scheme}");
        else if (hasCode)
            OnAuthCodeReceived(code, state);
        else
            AuthorizationRefused?.Invoke(error, state);

        string Value(string name) => Uri.UnescapeDataString(GetParameterValueFromUrl(url, name));
    }

    protected virtual void OnAuthCodeReceived(string code, string state)
    {
        Log.Info("OnAuthCodeReceived !");
        AuthorizationCodeReceived?.Invoke(code, state);
    }

    // Android brings the app back from the browser with the link in its intent.
    protected override void OnPaused(bool paused)
    {
        if (paused || World.Application.AndroidBridge is not { } bridge)
            return;
        using var activity = bridge.CurrentActivity();
        using var intent = (IAndroidObject?)activity.Call("getIntent");
        if (intent?.Call("getDataString") is not string { Length: > 0 } link)
        {
            Log.Info("DeepLinkListener: no intent data string");
            return;
        }

        Log.Info("DeepLinkListener: an intent data string has arrived");
        try
        {
            URLOpened(new Uri(link).OriginalString);
        }
        catch (UriFormatException e)
        {
            Log.Info($"DeepLinkListener: ignoring an invalid URI: {e.Message}");
        }
    }
}
