using System.Net;
using System.Net.Sockets;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend;
using Vexo.Backend.OAuth;

namespace Quillfen.Tallyvale.Tests;

public sealed class OAuthTests : SignInRig
{
    string Redirect => manager.Settings.redirectUri;
    string State => DeepLinkListener.GetParameterValueFromUrl(game.OpenedPages[^1], "state");
    OAuthRxManager Streams => new(manager);

    [Fact]
    public void A_user_signs_in_while_the_browser_has_the_focus_renews_and_revokes()
    {
        manager.AdditionalHeadersParameters["X-Tracking"] = "7";
        var signIn = manager.AuthenticateAsync(Never);
        manager.Authenticate();
        game.World.SetPaused(true);
        Assert.Equal(404, StatusOf($"{Redirect}/favicon.ico"));

        var page = game.Await(OAuthServer.Pick(Assert.Single(game.OpenedPages), "mia"));
        var token = game.Await(signIn);

        Assert.Equal("text/html; charset=utf-8", page.Content.Headers.ContentType!.ToString());
        Assert.Contains("🍎", game.Await(page.Content.ReadAsStringAsync(Never)));
        Assert.Matches("&code_verifier=.{43}$", service.RequestsTo(OAuthServer.TokenPath).Single().Text);
        Assert.Equal((false, 200), (token.Expired, AskAs(token.AccessToken)));

        var first = token.AccessToken;
        Assert.Same(token, game.Await(manager.RefreshTokenAsync(Never)));
        Assert.NotEqual(first, token.AccessToken);
        Assert.Equal(200, AskAs(token.AccessToken));
        Assert.DoesNotMatch("code_verifier|client_secret", service.RequestsTo(OAuthServer.TokenPath)[1].Text);

        Assert.True(game.Await(Streams.RevokeToken().ToTask(Never)));
        Assert.Equal(401, AskAs(token.AccessToken));
        Assert.True(Fails<OAuthException>(manager.RefreshTokenAsync(Never)) is { IsInvalidGrant: true, IsRefusal: true, Status: 400 });
        Assert.All(service.Requests.Where(static request => request.Method == "POST"), static request => Assert.Equal("7", request.Headers["X-Tracking"]));
        Log.Info(token.ToString());
    }

    [Theory]
    [InlineData("mia", 1)]
    [InlineData(OAuthServer.Nobody, 0)]
    public void Who_clicks_twice_or_loads_our_page_again_sees_it_until_the_game_goes_on(string person, int exchanges)
    {
        var signIn = manager.AuthenticateAsync(Never);
        game.World.SetPaused(true);
        game.Await(OAuthServer.Pick(game.OpenedPages[0], person));
        game.WaitFor(() => signIn.IsCompleted);

        var page = game.Await(OAuthServer.Pick(game.OpenedPages[0], person));

        Assert.Contains("🍎", game.Await(page.Content.ReadAsStringAsync(Never)));
        Assert.Equal(exchanges, service.RequestsTo(OAuthServer.TokenPath).Length);
        game.World.SetPaused(false);
        game.Run(3);
        Assert.Equal(0, StatusOf(Redirect));
    }

    [Fact]
    public void An_answer_to_the_last_sign_in_does_not_end_the_next()
    {
        SignIn("mia");
        var next = manager.AuthenticateAsync(Never);

        game.Await(OAuthServer.Pick(game.OpenedPages[0], "mia"));
        Assert.Equal((200, 200), (StatusOf($"{Redirect}/?code=abc"), StatusOf($"{Redirect}/?code=abc&state=")));
        game.Run(3);

        Assert.Equal((false, false), (next.IsCompleted, manager.HasBrowserAnswered));
        Assert.NotNull(As("noah", next));
        Assert.Equal(2, service.RequestsTo(OAuthServer.TokenPath).Length);
    }

    [Fact]
    public void A_connection_that_the_browser_keeps_for_the_next_sign_in_ends_without_an_answer()
    {
        manager.Authenticate();
        using var reserve = new TcpClient("127.0.0.1", new Uri(Redirect).Port) { ReceiveTimeout = 5000 };
        Assert.Equal(404, StatusOf(Redirect));

        manager.CancelAuthentication();

        Assert.Equal(0, reserve.GetStream().Read(new byte[1]));
    }

    [Fact]
    public void On_its_own_the_listener_takes_one_code()
    {
        using var listener = new OAuthHttpListener();
        listener.Initialize(Redirect, "");
        listener.GetAuthCodeAsync();

        Assert.Equal((200, 0), (StatusOf($"{Redirect}/?code=abc&state=7"), StatusOf($"{Redirect}/?code=abc&state=7")));
    }

    [Fact]
    public void A_caller_who_hangs_up_before_it_is_heard_does_not_end_the_wait()
    {
        using var listener = new MissingTheFirstCall();
        listener.Initialize(Redirect, "");
        listener.GetAuthCodeAsync();

        Assert.Equal(404, StatusOf(Redirect));
    }

    [Fact]
    public void Cancelling_frees_the_port_for_the_next_attempt()
    {
        var cancellations = 0;
        manager.AuthenticationCancelled += () => cancellations++;
        using var cancellation = new CancellationTokenSource();
        var signIn = manager.AuthenticateAsync(cancellation.Token);

        cancellation.Cancel();
        Fails<OperationCanceledException>(signIn);
        Assert.Equal(0, StatusOf(Redirect));
        Streams.Authenticate().Subscribe().Dispose();
        Assert.Equal(0, StatusOf(Redirect));

        Assert.Equal(200, AskAs(As("mia", Streams.Authenticate().ToTask(Never)).AccessToken));
        Assert.Equal(2, cancellations);

        manager.Authenticate();
        manager.Owner.DestroyNow();
        Assert.Equal(0, StatusOf(Redirect));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_token_reaches_only_those_who_waited_when_its_code_came(bool isCancelled)
    {
        var release = new TaskCompletionSource();
        var exchange = service.Troubles.Add(OAuthServer.TokenPath, Trouble.HeldUntil(release.Task), times: 1);
        using var cancellation = new CancellationTokenSource();
        var first = manager.AuthenticateAsync(cancellation.Token);
        game.Await(OAuthServer.Pick(game.OpenedPages[^1], "mia"));
        game.WaitFor(() => exchange.Hits > 0);
        if (isCancelled)
            cancellation.Cancel();

        var next = manager.AuthenticateAsync(Never);
        release.SetResult();
        game.WaitFor(static () => Engine.WebRequest.Underway == 0);
        game.Step();

        Assert.Equal((isCancelled, isCancelled, false), (first.IsCanceled, manager.CurrentToken == null, next.IsCompleted));
        Assert.Same(As("noah", next), manager.CurrentToken);
        Assert.NotSame(manager.CurrentToken, isCancelled ? null : game.Await(first));
    }

    [Fact]
    public void A_link_with_a_wrong_state_ends_the_attempt_and_its_code_is_never_exchanged()
    {
        var signIn = manager.AuthenticateAsync(Never);

        manager.Get<DeepLinkListener>()!.URLOpened("app://back?code=abc&state=forged");

        Assert.Equal("failed authentication status check", Fails<OAuthException>(signIn).Message);
        Assert.Empty(service.RequestsTo(OAuthServer.TokenPath));
        Assert.NotNull(SignIn("mia"));
    }

    [Fact]
    public void Only_the_services_own_refusal_ends_the_attempt()
    {
        var signIn = manager.AuthenticateAsync(Never);
        Assert.Equal(200, StatusOf($"{Redirect}/?error=forged&state=1"));
        Assert.Equal(200, StatusOf($"{Redirect}/?code=&state={State}"));

        game.Await(OAuthServer.Pick(game.OpenedPages[0], OAuthServer.Nobody));

        Assert.Equal("access_denied", Fails<OAuthException>(signIn).Error);
    }

    [Fact]
    public void A_busy_port_or_a_page_without_https_is_told_before_any_browser_opens()
    {
        using (var other = new TcpListener(IPAddress.Loopback, new Uri(Redirect).Port))
        {
            other.Start();
            Assert.True(Fails<OAuthException>(manager.AuthenticateAsync(Never)).IsPortBusy);
        }
        manager.Settings.authorizationEndpoint = "http://server.invalid/authorize";
        Assert.Contains("https", Fails<OAuthException>(manager.AuthenticateAsync(Never)).Message);
        Assert.Empty(game.OpenedPages);

        manager.Settings.authorizationEndpoint = service.OAuth.AuthorizationEndpoint;
        Assert.NotNull(SignIn("mia"));
    }

    [Theory]
    [InlineData("401", "Error 401 --> ")]
    [InlineData("429", "Error 429 --> ")]
    [InlineData("500", "Error 500 --> ")]
    [InlineData("silence", "Error 0 --> ")]
    [InlineData("cut", "Error 0 --> ")]
    [InlineData("200", "Error 200 --> The answer holds no token")]
    [InlineData("garbage", "OAuthAuthentication : Failed to parse data : ' 27 characters ' into Vexo.Backend.OAuth.JsonError")]
    public void Trouble_at_the_token_endpoint_is_told_and_costs_no_token(string trouble, string text)
    {
        var good = SignIn("mia").AccessToken;

        var silence = TroubleOnce(OAuthServer.TokenPath, trouble);
        var exchange = manager.AuthenticateAsync(Never);
        game.Await(OAuthServer.Pick(game.OpenedPages[^1], "noah"));
        Assert.Equal(text, Fails<OAuthException>(exchange, silence).Message);

        silence = TroubleOnce(OAuthServer.TokenPath, trouble);
        var failure = Fails<OAuthException>(manager.RefreshTokenAsync(Never), silence);
        Assert.Equal((text, trouble == "401", text == "Error 0 --> "), (failure.Message, failure.IsRefusal, failure.InnerException is BackendNetworkException));
        Assert.Equal(good, manager.CurrentToken!.AccessToken);
        game.Await(manager.RefreshTokenAsync(Never));
    }

    [Theory]
    [InlineData(400, """{"error":"x","error_description":"bad code"}""", "Error 400 --> bad code")]
    [InlineData(400, """{"error":"x","error_description":"Invalid token: renew"}""", "Error 400 --> Invalid token: …")]
    [InlineData(200, """{"error":"","error_description":"expired"}""", "Error : \nexpired")]
    [InlineData(200, """{"access_token":"SECRET","expires_in":"SECRET"}""", "OAuthAuthentication : Failed to parse")]
    public void The_services_own_words_are_passed_on_but_no_half_token(int status, string answer, string text)
    {
        service.Secrets.Add("SECRET");
        manager.CurrentToken = new("old", 1, "renew", "", "Bearer");
        service.Troubles.Add("/", Trouble.Status(status, answer));

        Assert.StartsWith(text, Fails<OAuthException>(manager.RefreshTokenAsync(Never)).Message);
    }

    [Fact]
    public void A_renewal_needs_a_refresh_token_and_keeps_it_if_no_new_one_comes()
    {
        Fails<LoginException>(manager.RefreshTokenAsync(Never));
        manager.CurrentToken = new("old", 1, "", "", "Bearer");
        Fails<LoginException>(Streams.RefreshToken().ToTask(Never));
        Assert.Empty(service.Requests);

        manager.CurrentToken.refresh_token = "renew";
        service.Troubles.Add("/", Trouble.Status(200, """{"access_token":"new","issued_at":5}"""));

        Assert.True(game.Await(manager.RefreshTokenAsync(Never)) is { AccessToken: "new", RefreshToken: "renew", issued_at: 5 });
    }

    [Fact]
    public void Renewals_side_by_side_share_one_request_and_its_outcome()
    {
        SignIn("mia");
        service.Troubles.Add(OAuthServer.TokenPath, Trouble.Status(500), times: 1);
        Assert.All(Three(), renewal => Fails<OAuthException>(renewal));

        game.Await(Task.WhenAll(Three()));
        game.Await(Task.WhenAll(Three()));

        Assert.Equal(1 + 3, service.RequestsTo(OAuthServer.TokenPath).Length);

        Task<AuthorizationToken>[] Three() => [manager.RefreshTokenAsync(Never), manager.RefreshTokenAsync(Never), Streams.RefreshToken().ToTask(Never)];
    }

    [Fact]
    public void A_late_renewal_of_a_former_user_is_no_answer_to_the_next()
    {
        SignIn("mia");
        var release = new TaskCompletionSource();
        var late = service.Troubles.Add(OAuthServer.TokenPath, Trouble.HeldUntil(release.Task), times: 1);
        var former = manager.RefreshTokenAsync(Never);
        game.WaitFor(() => late.Hits == 1);
        SignIn("noah");
        var silence = service.Troubles.Add(OAuthServer.TokenPath, Trouble.Silence, times: 1);
        var next = manager.RefreshTokenAsync(Never);
        game.WaitFor(() => silence.Hits == 1);

        release.SetResult();
        game.Await(former);

        Assert.False(next.IsCompleted);
        Fails<OAuthException>(next, silence);
    }

    [Fact]
    public void A_session_that_the_service_has_ended_is_refused_in_its_standard_words()
    {
        SignIn("mia");

        service.OAuth.RevokeAll("mia");

        Assert.True(Fails<OAuthException>(Streams.RefreshToken().ToTask(Never)).IsInvalidGrant);
    }

    [Theory]
    [InlineData("r", 0, "Bearer%20a", "False")]
    [InlineData("r", 1, "Bearer%20a a r", "True")]
    [InlineData("r", 2, "Bearer%20a a r", "False")]
    [InlineData(null, 2, "Bearer%20a a", "True")]
    public void A_revoke_ends_at_its_first_failure_unless_that_is_the_bare_tokens(string? refreshToken, int failing, string sent, string outcome)
    {
        manager.CurrentToken = new("a", 1, refreshToken, "", "Bearer");
        service.Troubles.Add("/", Trouble.Status(500), times: 1, skip: failing);

        var heard = game.Await(Streams.RevokeToken().Materialize().ToArray().ToTask(Never));

        Assert.Equal(sent, string.Join(' ', service.Requests.Select(static request => request.Text.Split('=', '&')[1])));
        Assert.Equal((outcome, outcome == "False"), (heard[0].Value.ToString(), heard[1].Exception != null));
    }

    [Theory]
    [InlineData(false, "https://id.example/a?x=1", @"\?x=1&response_type=code&client_id=tallyvale&code_challenge=[\w-]{43}&code_challenge_method=S256&state=\d+&redirect_uri=app://back&scope=openid%20profile&prompt=login&locale=fr$")]
    [InlineData(true, "https://id.example/a", @"/a\?response_type=code&scope=openid%20profile&redirect_uri=app://back&client_id=tallyvale&access_type=offline&prompt=login&locale=fr$")]
    public void The_pages_address_has_its_parameters_in_order(bool disablePKCE, string endpoint, string pattern)
    {
        var settings = manager.Settings;
        (settings.disablePKCE, settings.authorizationEndpoint, settings.redirectUri, settings.scope) = (disablePKCE, endpoint, "app://back", ["openid", "profile"]);
        settings.additionalAuthorizationParameters = [new("prompt", "login"), new("locale", "fr")];
        manager.OverrideSettings(settings.Clone());

        manager.Authenticate();

        Assert.Matches(pattern, game.OpenedPages.Single());
    }

    [Theory]
    [InlineData("app://back?code=abc&state=42", "abc 42")]
    [InlineData("app://back?xstate=1&barcode=no&state=42&code=a%2Fb", "a/b 42")]
    [InlineData("app://back?error=access_denied&error_code=5&state=42", "refused access_denied 42")]
    [InlineData("app://back?barcode=no", null)]
    [InlineData("app://ignored?code=SECRET", null)]
    [InlineData("other://back?code=SECRET", null)]
    public void A_link_brings_a_code_or_a_refusal(string link, string? expected)
    {
        string? heard = null;
        service.Secrets.Add("SECRET");
        var listener = manager.Get<DeepLinkListener>()!;
        listener.AuthorizationCodeReceived += (code, state) => heard = $"{code} {state}";
        listener.AuthorizationRefused += (error, state) => heard = $"refused {error} {state}";
        listener.IgnoreUrl("app://ignored?code=SECRET");
        listener.IgnoreScheme("other");

        listener.URLOpened(link);

        Assert.Equal(expected, heard);
    }

    [Fact]
    public void On_Android_the_page_lies_inside_the_app_and_the_code_comes_with_the_intent()
    {
        var android = new Android();
        (game.World.Application.Platform, game.World.Application.AndroidBridge) = (Platform.Android, android);
        (manager.Settings.androidBrowserSettings, manager.Settings.redirectUri) = (OAuthSettings.AndroidBrowserSettings.Fullscreen, "app://back");
        manager.Settings.disablePKCE = true;
        service.Troubles.Add("/", Trouble.Status(200, """{"access_token":"granted"}"""));

        var signIn = manager.AuthenticateAsync(Never);
        game.World.SetPaused(true);
        game.World.SetPaused(false);

        Assert.Equal("granted", game.Await(signIn).AccessToken);
        Assert.Contains("&code=abc&", service.Requests.Single().Text);
        Assert.Equal("mainActivity getInstance showWebView getIntent getDataString mainActivity getInstance closeWebView", string.Join(' ', android.Calls));
        Assert.Equal(0, android.OpenHandles);
    }

    int AskAs(string? accessToken) => StatusOf($"{service.Address}/api/v2/profiles/me", accessToken);

    sealed class MissingTheFirstCall : OAuthHttpListener
    {
        int calls;

        protected override TcpClient Accept(TcpListener listener) =>
            calls++ == 0 ? throw new SocketException((int)SocketError.ConnectionReset) : base.Accept(listener);
    }

    sealed class Android : IAndroidBridge, IAndroidObject
    {
        public readonly List<string> Calls = [];
        public int OpenHandles;

        public IAndroidObject Class(string name) => CurrentActivity();

        public IAndroidObject CurrentActivity()
        {
            OpenHandles++;
            return this;
        }

        public object? Call(string method, params object?[] arguments)
        {
            Calls.Add(method);
            return method switch { "getInstance" or "getIntent" => CurrentActivity(), "getDataString" => "app://back?code=abc", _ => null };
        }

        public object? Get(string field) => null;
        public void Set(string field, object? value) => Calls.Add(field);
        public void Dispose() => OpenHandles--;
    }
}
