using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>Makes the keystore's entry of an account.</summary>
public static class GetSharedLoginUserExtension
{
    public static SharedLoginUser GetSharedLoginUserFromCurrentSession(this Session session, string environment) =>
        GetSharedLoginUserFromUserData(session.Data.userData, session.AuthorizationToken, session.IdToken, session.DeviceSecret, environment);

    /// <summary>Also gives an entry that the keystore will refuse.</summary>
    public static SharedLoginUser GetSharedLoginUserFromUserData(UserData? userData, AuthorizationToken? token, string? idToken, string? deviceSecret, string environment)
    {
        var (user, expiry) = (userData?.user, token?.ExpiresAt.ToUniversalTime() ?? DateTime.UnixEpoch);
        var entry = new SharedLoginUser
        {
            username = user?.username,
            uuid = user?.uuid,
            name = user?.name,
            avatar = user?.avatar,
            oauth = new() { expires = new DateTimeOffset(expiry).ToUnixTimeMilliseconds(), id_token = idToken, device_secret = deviceSecret },
            environment = environment,
        };
        if (FlawOf(entry) is { } flaw)
            Log.Info($"This account cannot be shared: {flaw}");
        return entry;
    }

    public static void ValidateSharedLoginUser(this SharedLoginUser user)
    {
        if (FlawOf(user) is { } flaw)
            throw new InvalidOperationException(flaw);
    }

    internal static string? FlawOf(SharedLoginUser user) =>
        string.IsNullOrWhiteSpace(user.username) ? "username cannot be empty"
        : string.IsNullOrWhiteSpace(user.uuid) ? "uuid cannot be empty"
        : user.oauth == null ? "oauth cannot be null"
        : string.IsNullOrWhiteSpace(user.oauth.device_secret) ? "device secret cannot be empty!"
        : string.IsNullOrWhiteSpace(user.oauth.id_token) ? "id_token cannot be empty!"
        : null;
}
