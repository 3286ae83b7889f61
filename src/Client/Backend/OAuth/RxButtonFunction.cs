namespace Vexo.Backend.OAuth;

/// <summary>What buttons call when a developer tries a sign-in by hand. The outcomes go to the log.</summary>
public sealed class RxButtonFunction(OAuthRxManager rxManager) : Component
{
    IDisposable? authentication;

    public void rxAuthenticate() => authentication = rxManager.Authenticate().Subscribe(LogToken, LogFailure, () => authentication = null).EndWith(this);
    public void rxCancelAuthenticate() => authentication?.Dispose();
    public void rxRefresh() => rxManager.RefreshToken().Subscribe(LogToken, LogFailure).EndWith(this);
    public void rxRevoke() => rxManager.RevokeToken().Subscribe(static revoked => Log.Info($"TokenRevoked : {revoked}"), LogFailure).EndWith(this);

    static void LogToken(AuthorizationToken? token) => Log.Info($"Token : {token}");
    static void LogFailure(Exception failure) => Log.Error(failure.ToString());
}
