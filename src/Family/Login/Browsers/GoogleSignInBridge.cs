using Vexo.Backend.Browser;

namespace Zumlo.Family.Login;

public sealed record GoogleSignInConfiguration(string WebClientId, bool RequestEmail, bool RequestIdToken, bool UseGameSignIn = false, bool DebugLogging = false);

/// <summary>The device's own sign-in with Google. It may end on any thread.</summary>
public interface IGoogleSignIn
{
    /// <exception cref="GoogleSignInException">The service has said no.</exception>
    Task<(string IdToken, string Email)> SignIn(GoogleSignInConfiguration configuration);
}

public sealed class GoogleSignInException(int status, string message) : Exception(message)
{
    public int Status => status;
}

/// <summary>Signs in with Google when the full-screen browser asks for it, which finds this object by its name.</summary>
/// <param name="googleSignIn">Null on a device that has none.</param>
public sealed class GoogleSignInBridge(IGoogleSignIn? googleSignIn) : Component
{
    GoogleSignInConfiguration? configuration;

    static IBrowserWithGoogleSignIn Browser => (IBrowserWithGoogleSignIn)BrowserUtils.PlatformBrowser;

    public void Initilize(string webClientId) => configuration = new(webClientId, RequestEmail: true, RequestIdToken: true);

    public void UserClickedSignInButton(string unused) => this.Run(SignIn);

    public void StatusChange(string status) { }

    async Task SignIn(CancellationToken token)
    {
        (string IdToken, string Email) user;
        try
        {
            if (googleSignIn == null || configuration == null)
                throw new PlatformNotSupportedException("This device has no sign-in with Google.");
            user = await googleSignIn.SignIn(configuration with { DebugLogging = true }).Within(token);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            (string Part, object? Value)[] facts =
            [
                ("", e), (".Message", e.Message), (".InnerException", e.InnerException), (".HelpLink", e.HelpLink),
                (".HResult", e.HResult), (".Source", e.Source), (".Status", (e as GoogleSignInException)?.Status),
            ];
            foreach (var (part, value) in facts)
                Log.Info($"GoogleSignInBridge error{part}: {value}");
            Browser.NotifyGoogleAuthError(e.Message);
            return;
        }
        Browser.NotifyGoogleAuthToken(user.IdToken, user.Email);
    }
}
