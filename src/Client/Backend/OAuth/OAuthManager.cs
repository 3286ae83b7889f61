using System.Net.Sockets;
using System.Reactive.Subjects;
using Vexo.Backend.Browser;
using Outcome = System.Reactive.Subjects.ISubject<Vexo.Backend.OAuth.AuthorizationToken>;

namespace Vexo.Backend.OAuth;

/// <summary>
/// Leads a sign-in through the browser, one at a time, and holds, renews and revokes its token.
/// Its work is awaited and no routine: while the browser has the focus, the game gets no frames.
/// </summary>
public sealed class OAuthManager(DeepLinkListener? deepLinkListener) : Component, IOAuthManager
{
    const string UsualPage = "OAuthManager: redirectHtmlPage";

    // The events tell of each outcome, but the late renewal of a user who has left must end neither the sign-in nor the renewal of the next.
    readonly Dictionary<AuthorizationToken, Outcome> renewals = new(ReferenceEqualityComparer.Instance);
    Outcome signIn = new AsyncSubject<AuthorizationToken>();
    Attempt? authenticationRoutine;
    OAuthHttpListener? loopback;
    int cancellations;

    public event AuthorizationTokenEvent? AuthorizationTokenReady;
    public event AuthenticationEvent? AuthenticationCancelled;
    public event AuthorizationErrorEvent? AuthorizationError;
    public event RevokeTokenEvent? TokenRevokeComplete;
    public event RevokeTokenErrorEvent? TokenRevokeError;

    public OAuthSettings Settings { get; set; } = new();
    public AuthorizationToken? CurrentToken { get; set; }

    /// <summary>Whether the last sign-in has had an answer from its page. From then on somebody may be signed in there.</summary>
    public bool HasBrowserAnswered { get; private set; }

    /// <summary>Sent with every token, refresh and revoke request.</summary>
    public Dictionary<string, string> AdditionalHeadersParameters { get; } = [];

    /// <summary>The object that carries a manager and its listener.</summary>
    public static SceneObject Build()
    {
        var listener = new DeepLinkListener();
        return new(nameof(OAuthManager)) { new OAuthManager(listener), listener };
    }

    protected override void OnCreated() => World.Application.PageMissed.Subscribe(this, _ => MissBrowser());

    protected override void OnDestroyed()
    {
        EndAttempt();
        loopback?.Destroy();
    }

    public void OverrideSettings(OAuthSettings settings) => Settings = settings;

    public void Authenticate()
    {
        if (authenticationRoutine != null)
            return;
        Log.Info($"Starting OAuth process: listener {deepLinkListener}, settings: {Settings}, params: {AdditionalHeadersParameters.Count}");
        if (deepLinkListener == null)
            Log.Info("DeepLink null");
        try
        {
            Begin();
        }
        catch (Exception e)
        {
            EndAttempt();
            if (e is not OAuthException failure)
                throw;
            Fail(TakeSignIn(), failure);
        }
    }

    /// <summary>Begins one, or waits with those who have.</summary>
    internal IObservable<AuthorizationToken> JoinSignIn()
    {
        var outcome = signIn;
        Authenticate();
        return outcome;
    }

    /// <summary>Ends the wait for the browser. A code that has already come is still exchanged, but its token reaches nobody.</summary>
    public void CancelAuthentication()
    {
        Log.Info("Cancelling OAuth process");
        cancellations++;
        if (authenticationRoutine == null)
            return;
        EndAttempt();
        AuthenticationCancelled?.Invoke();
        BrowserUtils.PlatformBrowser.Dismiss();
    }

    public void RestartAuthentication()
    {
        CancelAuthentication();
        Authenticate();
    }

    /// <summary>Calls that overlap share one request: a server may end the session when a refresh token comes twice.</summary>
    /// <exception cref="LoginException">There is no token, or no refresh token.</exception>
    public void RefreshToken() => JoinRenewal();

    internal IObservable<AuthorizationToken> JoinRenewal()
    {
        Log.Info("Refreshing OAuth token");
        var token = CurrentToken ?? throw new LoginException("Refresh token can only be done if a valid access token has already been received.");
        if (string.IsNullOrEmpty(token.RefreshToken))
            throw new LoginException("Refresh token is null or not granted");
        if (renewals.TryGetValue(token, out var running))
            return running;

        var (protocol, outcome) = (NewProtocol(), renewals[token] = new AsyncSubject<AuthorizationToken>());
        protocol.AccountTokenError += _ =>
        {
            renewals.Remove(token);
            Fail(outcome, protocol.TokenFailure!);
        };
        protocol.AccountTokenReceived += renewed =>
        {
            renewals.Remove(token);
            // A server may leave the refresh token out: the old one then stays good.
            renewed.refresh_token ??= token.RefreshToken;
            token.Refresh(renewed);
            Succeed(outcome, token);
        };
        this.Run(life => protocol.DoRefreshRequest(Settings.clientId, Settings.clientSecret, Settings.tokenEndpoint, token, life));
        return outcome;
    }

    /// <summary>Revokes the token at the server and keeps it here. Without a token or an endpoint no event follows.</summary>
    public void RevokeToken() => this.Run(async life =>
    {
        var protocol = NewProtocol();
        protocol.RevokeTokenComplete += () => TokenRevokeComplete?.Invoke();
        protocol.RevokeTokenError += error => TokenRevokeError?.Invoke(error);
        try
        {
            await protocol.DoRevokeToken(Settings.revokeTokenEndpoint, CurrentToken, life);
        }
        catch (OAuthException e)
        {
            Log.Warning(e.Message);
        }
    });

    OAuthAuthentication NewProtocol() => new(Settings, AdditionalHeadersParameters);

    void Begin()
    {
        Log.Info("authentication 0");
        HasBrowserAnswered = false;
        var attempt = authenticationRoutine = new(this, NewProtocol(), World.MainLoop);
        Log.Info("authentication 1");
        deepLinkListener?.AuthorizationCodeReceived += attempt.OnCode;
        deepLinkListener?.AuthorizationRefused += attempt.OnRefusal;
        Log.Info("authentication 2");
        if (OAuthHttpListener.CanServe(Settings.redirectUri))
            ListenOnLoopback(attempt);
        Log.Info("authentication 3");
        var parameters = Settings.AdditionalAuthorizationParameters;
        // Of a query only the names: it can carry a token that is handed over.
        Log.Info($"{Settings.clientId},{Settings.authorizationEndpoint.Split('?')[0]},{Settings.scope.Count}[{string.Join(' ', parameters.Select(static pair => pair.Key))}]");
        attempt.Protocol.SendAuthorizationRequest(Settings.redirectUri, Settings.clientId, Settings.authorizationEndpoint, Settings.scope, parameters);
        Log.Info("authentication 4");
    }

    void ListenOnLoopback(Attempt attempt)
    {
        loopback?.Destroy();
        var listener = new OAuthHttpListener { StaysOpen = true };
        listener.AuthCodeReceived += attempt.OnLoopbackCode;
        listener.AuthorizationRefused += attempt.OnRefusal;
        var page = World.Resources.Text(string.IsNullOrEmpty(Settings.redirectHtmlPage) ? UsualPage : Settings.redirectHtmlPage);
        try
        {
            listener.Initialize(Settings.redirectUri, page ?? "");
        }
        catch (SocketException e)
        {
            throw new OAuthException($"The answer of the browser cannot be received on {Settings.redirectUri}: {e.Message}", e) { IsPortBusy = true };
        }
        listener.GetAuthCodeAsync();
        loopback = listener;
    }

    void TakeCode(OAuthAuthentication protocol, string code, string? state)
    {
        Log.Info("authentication 7");
        HasBrowserAnswered = true;
        EndAttempt(isAnswered: true);
        var (outcome, cancellationsBefore) = (TakeSignIn(), cancellations);
        if (protocol.VerifyAndResetState(state))
        {
            protocol.AccountTokenError += _ =>
            {
                if (IsWanted())
                    Fail(outcome, protocol.TokenFailure!);
            };
            protocol.AccountTokenReceived += token =>
            {
                if (IsWanted())
                    Succeed(outcome, CurrentToken = token);
            };
            this.Run(life => protocol.DoTokenRequest(code, Settings.redirectUri, Settings.clientId, Settings.clientSecret, Settings.tokenEndpoint, life));
        }
        else
            Fail(outcome, new("failed authentication status check"));
        BrowserUtils.PlatformBrowser.Dismiss();

        bool IsWanted() => cancellations == cancellationsBefore;
    }

    void TakeRefusal(OAuthAuthentication protocol, string error, string? state)
    {
        // Any page in the browser can call our port: only the service knows the state.
        if (!protocol.IsOwnState(state))
            return;
        HasBrowserAnswered = true;
        EndAttempt(isAnswered: true);
        Fail(TakeSignIn(), new($"Error : {error}") { Error = error });
        BrowserUtils.PlatformBrowser.Dismiss();
    }

    void MissBrowser()
    {
        if (authenticationRoutine == null)
            return;
        EndAttempt();
        Fail(TakeSignIn(), new("No browser shows the sign-in page") { IsBrowserMissing = true });
    }

    void EndAttempt(bool isAnswered = false)
    {
        if (authenticationRoutine is not { } attempt)
            return;
        authenticationRoutine = null;
        deepLinkListener?.AuthorizationCodeReceived -= attempt.OnCode;
        deepLinkListener?.AuthorizationRefused -= attempt.OnRefusal;
        if (isAnswered)
            this.Run(CloseLoopbackLater);
        else
            loopback?.Destroy();
    }

    /// <summary>Whoever clicks twice on the sign-in page is sent here twice: our page stays until the user is back in the game.</summary>
    async Task CloseLoopbackLater(CancellationToken life)
    {
        var answered = loopback;
        await After.Seconds(2, life);
        answered?.Destroy();
    }

    /// <summary>The browser has answered. Whoever comes from now on is somebody else, and waits for an answer of their own.</summary>
    Outcome TakeSignIn()
    {
        var answered = signIn;
        signIn = new AsyncSubject<AuthorizationToken>();
        return answered;
    }

    void Succeed(Outcome outcome, AuthorizationToken token)
    {
        token.isUntried = true;
        AuthorizationTokenReady?.Invoke(token);
        outcome.OnNext(token);
        outcome.OnCompleted();
    }

    void Fail(Outcome outcome, OAuthException failure)
    {
        AuthorizationError?.Invoke(failure.Message);
        outcome.OnError(failure);
    }

    /// <summary>One wait for the browser. Answers come on any thread, and count only while it is the running one.</summary>
    sealed class Attempt(OAuthManager manager, OAuthAuthentication protocol, MainLoop mainLoop)
    {
        public OAuthAuthentication Protocol => protocol;

        public void OnCode(string code, string? state) => HandOver(() => manager.TakeCode(protocol, code, state));

        /// <summary>A browser also loads old answers again, such as that of a tab which it restores.</summary>
        public void OnLoopbackCode(string code, string? state) => HandOver(() =>
        {
            if (protocol.IsOwnState(state))
                manager.TakeCode(protocol, code, state);
            else
                Log.Info("An answer to another sign-in is passed over");
        });

        public void OnRefusal(string error, string? state) => HandOver(() => manager.TakeRefusal(protocol, error, state));

        void HandOver(Action take) => mainLoop.Post(_ =>
        {
            if (manager.authenticationRoutine == this)
                take();
        }, null);
    }
}
