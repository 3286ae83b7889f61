using Vexo.Backend.OAuth;

namespace Quillfen.AccountServices;

/// <summary>Tokens are equal when they grant the same; the id token and the device's secret do not count. Nothing in the game uses this file.</summary>
public sealed class AuthorizationTokenEqualityComparer : IEqualityComparer<AuthorizationToken>
{
    public bool Equals(AuthorizationToken? x, AuthorizationToken? y) =>
        ReferenceEquals(x, y) || x != null && x.GetType() == y?.GetType() && Grant(x).SequenceEqual(Grant(y));

    public int GetHashCode(AuthorizationToken obj) => Grant(obj).Aggregate(0, static (hash, part) => hash * 397 ^ (part?.GetHashCode() ?? 0));

    static object?[] Grant(AuthorizationToken token) => [token.access_token, token.expires_in, token.IssuedAt, token.refresh_token, token.scope, token.token_type];
}

public sealed class LoginAccessSaveEqualityComparer : IEqualityComparer<LoginAccessController.State>
{
    readonly AuthorizationTokenEqualityComparer tokens = new();

    public bool Equals(LoginAccessController.State? x, LoginAccessController.State? y) =>
        ReferenceEquals(x, y) || x != null && y != null && Equals(x.userInfo, y.userInfo) && tokens.Equals(x.token, y.token);

    public int GetHashCode(LoginAccessController.State obj) => (obj.token == null ? 0 : tokens.GetHashCode(obj.token) * 397) ^ (obj.userInfo?.GetHashCode() ?? 0);
}
