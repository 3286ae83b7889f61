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
        var token = manager.SignIn().ToTask(cancellationToken);
        // Registered last, so it runs first: the port is free before anybody hears of the cancellation and tries again.
        using var cancellation = cancellationToken.Register(manager.CancelAuthentication);
        return await token;
    }

    /// <summary>A cancellation ends the wait, not the request.</summary>
    public static async Task<AuthorizationToken> RefreshTokenAsync(this IOAuthManager manager, CancellationToken cancellationToken)
    {
        cancellationToken.ThrowIfCancellationRequested();
        return await manager.Renewal().ToTask(cancellationToken);
    }

    internal static IObservable<AuthorizationToken> SignIn(this IOAuthManager manager) =>
        manager is OAuthManager browser ? Observable.Defer(browser.JoinSignIn) : FirstToken(manager, manager.Authenticate);

    internal static IObservable<AuthorizationToken> Renewal(this IOAuthManager manager) =>
        manager is OAuthManager browser ? Observable.Defer(browser.JoinRenewal) : FirstToken(manager, manager.RefreshToken);

    /// <summary>Of a manager that tells by its events alone.</summary>
    static IObservable<AuthorizationToken> FirstToken(IOAuthManager manager, Action call) => Observable.Create<AuthorizationToken>(observer =>
    {
        manager.AuthorizationTokenReady += observer.OnNext;
        call();
        return Disposable.Create(() => manager.AuthorizationTokenReady -= observer.OnNext);
    }).Take(1);
}
