using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Vexo.Backend.OAuth;

/// <summary>Signing in as streams. Nothing happens before a subscription, and each runs an exchange of its own.</summary>
public interface IOAuthRxManager
{
    IOAuthManager BaseManager { get; }

    /// <summary>Ending the subscription cancels the sign-in.</summary>
    IObservable<AuthorizationToken> Authenticate();

    IObservable<AuthorizationToken> RefreshToken();

    /// <summary>True, or false followed by the failure.</summary>
    IObservable<bool> RevokeToken();
}

/// <summary>Turns the events of a manager into streams.</summary>
public sealed class OAuthRxManager(OAuthManager baseManager) : Component, IOAuthRxManager
{
    public IOAuthManager BaseManager => baseManager;

    public IObservable<AuthorizationToken> Authenticate() => baseManager.SignIn().Finally(baseManager.CancelAuthentication);

    public IObservable<AuthorizationToken> RefreshToken() => baseManager.Renewal();

    public IObservable<bool> RevokeToken() => Observable.Create<bool>(observer =>
    {
        baseManager.TokenRevokeComplete += OnComplete;
        baseManager.TokenRevokeError += OnError;
        baseManager.RevokeToken();
        return Disposable.Create(() =>
        {
            baseManager.TokenRevokeComplete -= OnComplete;
            baseManager.TokenRevokeError -= OnError;
        });

        void OnComplete()
        {
            observer.OnNext(true);
            observer.OnCompleted();
        }

        void OnError(string error)
        {
            observer.OnNext(false);
            observer.OnError(new OAuthException(error));
        }
    });
}

public static class OAuthRxManagerExtension
{
    public static OAuthSettings GetOauthSettings(this IOAuthRxManager manager) => manager.BaseManager.Settings;
}
