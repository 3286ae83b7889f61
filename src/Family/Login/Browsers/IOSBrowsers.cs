using Vexo.Backend.Browser;

namespace Zumlo.Family.Login;

/// <summary>A page inside a dialog of the app.</summary>
public interface IBrowserDialog
{
    void OpenURL(string url);
    void Dismiss();
    void ClearBrowsingData();
}

/// <summary>Holds the place of iOS, for which there is no build.</summary>
public sealed class IOSBrowserDialog : IBrowserDialog
{
    public void OpenURL(string url) { }
    public void Dismiss() { }
    public void ClearBrowsingData() { }
}

/// <inheritdoc cref="IOSBrowserDialog"/>
public sealed class IOSBrowserWithGoogleSignIn : IBrowser, IBrowserWithGoogleSignIn
{
    public void OpenURL(string url, bool autoClose, bool fullscreen) { }
    public void Dismiss() { }
    public void ClearBrowsingData() { }
    public void NotifyGoogleAuthToken(string token, string email) { }
    public void NotifyGoogleAuthError(string error) { }
}
