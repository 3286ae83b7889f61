using System.Reactive.Linq;

namespace Vexo.Backend.OAuth;

/// <summary>A manager that answers at once, without a browser. Nothing in the game uses this class. The accounts have one of their own.</summary>
public sealed class OAuthManagerStub(AuthorizationToken? authorizationToken = null) : IOAuthManager
{
    public bool simulateError;

    public event AuthorizationTokenEvent? AuthorizationTokenReady;
    public event AuthenticationEvent? AuthenticationCancelled;

    public OAuthSettings Settings => new();
    public AuthorizationToken? CurrentToken { get; set; } = authorizationToken;

    public void Authenticate()
    {
        if (simulateError)
            throw new OAuthException("Emulated error");
        AuthorizationTokenReady?.Invoke(CurrentToken!);
    }

    public void CancelAuthentication() => AuthenticationCancelled?.Invoke();
    public void RefreshToken() => Authenticate();
    public void RevokeToken() => throw new NotImplementedException();
}

/// <summary>A token that can be told to have expired.</summary>
public sealed class AuthorizationTokenStub : AuthorizationToken
{
    bool _expired;

    public AuthorizationTokenStub() { }

    public AuthorizationTokenStub(string? access_token, int expires_in, string? refresh_token, string? scope, string? token_type, bool expired)
        : base(access_token, expires_in, refresh_token, scope, token_type) => _expired = expired;

    public new bool Expired
    {
        get => IsExpired();
        set => _expired = value;
    }

    protected override bool IsExpired() => _expired || base.IsExpired();
}

/// <summary>Streams of a sign-in that always succeed. Nothing in the game uses this class.</summary>
public sealed class OAuthRxManagerStub : IOAuthRxManager
{
    readonly AuthorizationTokenStub accountTokenStub = new();

    public IOAuthManager BaseManager { get; } = new OAuthManagerStub();

    public IObservable<AuthorizationToken> Authenticate() => Observable.Return(accountTokenStub);
    public IObservable<AuthorizationToken> RefreshToken() => Logged("Refresh Token", accountTokenStub);
    public IObservable<bool> RevokeToken() => Logged("Revoke Token", true);
    public IObservable<bool> CancelAuthentication() => Logged("Cancel Authentication", true);

    static IObservable<T> Logged<T>(string line, T answer)
    {
        Log.Info(line);
        return Observable.Return(answer);
    }
}
