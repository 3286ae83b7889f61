using Vexo.Backend.Browser;

namespace Quillfen.Tallyvale.Tests;

public sealed class AndroidLoginTests : IGoogleSignIn, IDisposable
{
    readonly Household home = Household.Online(static settings => settings["family"]!["oauthRedirectUriMobile"] = "tallyvale://signed-in", Household.EmptyScene);
    readonly List<string> calls = [];
    Task<(string, string)> googleAnswer = Task.FromResult(("id-token", "pia@home.example"));

    public AndroidLoginTests() => (home.Game.World.Application.Platform, home.Game.World.Application.AndroidBridge) = (Platform.Android, new Handles(calls));

    [Fact]
    public void A_phone_signs_in_as_the_mobile_client_in_a_tab_and_logs_no_query()
    {
        Assert.Equal("tallyvale://signed-in", home.Manager.BackendSettings.oauthSettings.redirectUri);

        BrowserUtils.PlatformBrowser.OpenURL("https://login.example/?token=hush", autoClose: true, fullscreen: false);
        BrowserUtils.PlatformBrowser.Dismiss();
        new SharedLoginStorage().SetUsersListJson("{}");

        Assert.Equal(["showWebView(activity, https://login.example/?token=hush, True)", "closeWebView()", "SetUsersListJson(activity, {})"], calls);
        Assert.False(home.Logged("hush"));
    }

    [Theory]
    [InlineData("signed in", "notifyGoogleAuthToken(id-token, pia@home.example)")]
    [InlineData("refused", "notifyGoogleAuthError(No)")]
    [InlineData("cancelled", null)]
    public void The_full_screen_browser_hears_how_the_sign_in_with_Google_has_ended(string outcome, string? expected)
    {
        (home.TestSettings.TestEnvironment, home.TestSettings.androidBrowserSettings) = (true, AndroidBrowserTestSettings.Fullscreen);
        Assert.NotNull(home.Manager.Owner.Find("GoogleSignInBridge"));
        BrowserUtils.PlatformBrowser.OpenURL("https://login.example/", autoClose: false, fullscreen: false);
        BrowserUtils.PlatformBrowser.Dismiss();
        Assert.Empty(calls);
        BrowserUtils.PlatformBrowser.OpenURL("https://login.example/", autoClose: false, fullscreen: true);
        googleAnswer = outcome switch
        {
            "refused" => Task.FromException<(string, string)>(new GoogleSignInException(7, "No")),
            "cancelled" => Task.FromCanceled<(string, string)>(new(canceled: true)),
            _ => googleAnswer,
        };
        var bridge = new GoogleSignInBridge(this);
        home.Game.Add(new("Bridge") { bridge });
        bridge.Initilize("web-client");

        bridge.UserClickedSignInButton("");
        home.Game.Step(2);

        Assert.Equal(expected, calls.ElementAtOrDefault(1));
    }

    public void Dispose()
    {
        home.Dispose();
        BrowserUtils.PlatformBrowser = new DefaultBrowser();
    }

    Task<(string IdToken, string Email)> IGoogleSignIn.SignIn(GoogleSignInConfiguration configuration) => googleAnswer;

    /// <summary>Stands for every object on the Android side, and notes what is called on it.</summary>
    sealed class Handles(List<string> calls) : IAndroidBridge, IAndroidObject
    {
        public IAndroidObject Class(string name) => this;
        public IAndroidObject CurrentActivity() => this;
        public object? Get(string field) => null;
        public void Set(string field, object? value) { }
        public void Dispose() { }
        public override string ToString() => "activity";

        public object? Call(string method, params object?[] arguments)
        {
            if (method == "getInstance")
                return this;
            if (method != "getIntent") // no other app has started the game
                calls.Add($"{method}({string.Join(", ", arguments)})");
            return null;
        }
    }
}
