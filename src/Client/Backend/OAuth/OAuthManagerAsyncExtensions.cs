using System.Reactive.Disposables;
using System.Reactive.Linq;
using System.Reactive.Threading.Tasks;

namespace Vexo.Backend.OAuth;

/// <summary>Signing in and renewing as tasks. What the service or the network refuses is an <see cref="OAuthException"/>.</summary>
public static class OAuthManagerAsyncExtensions
{
    public static async Task<AuthorizationToken> AuthenticateAsync(this IOAuthManager manager, CancellationToken cancellationToken)
    {
        cancellationToken.ThrowIfCancellationRequested();
        var token = manager.NextToken(manager.Authenticate).ToTask(cancellationToken);
        // Registered last, so it runs first: the port is free before anybody hears of the cancellation and tries again.
        using var cancellation = cancellationToken.Register(manager.CancelAuthentication);
        return await token;
    }

    /// <summary>A cancellation ends the wait, not the request.</summary>
    public static async Task<AuthorizationToken> RefreshTokenAsync(this IOAuthManager manager, CancellationToken cancellationToken)
    {
        cancellationToken.ThrowIfCancellationRequested();
        return await manager.NextToken(manager.RefreshToken).ToTask(cancellationToken);
    }

    /// <summary>The first token or failure that the manager tells after a call.</summary>
    internal static IObservable<AuthorizationToken> NextToken(this IOAuthManager manager, Action call) => Observable.Create<AuthorizationToken>(observer =>
    {
        manager.AuthorizationTokenReady += OnToken;
        (manager as OAuthManager)?.AuthorizationFailed += observer.OnError;
        try
        {
            call();
        }
        catch (Exception e)
        {
            observer.OnError(e);
        }
        return Disposable.Create(() =>
        {
            manager.AuthorizationTokenReady -= OnToken;
            (manager as OAuthManager)?.AuthorizationFailed -= observer.OnError;
        });

        void OnToken(AuthorizationToken token)
        {
            observer.OnNext(token);
            observer.OnCompleted();
        }
    });
}
