namespace Vexo.Backend.OAuth;

/// <summary>What a sign-in grants. The fields are the token endpoint's own, and stand so in saved sessions.</summary>
public class AuthorizationToken
{
    public string? access_token;
    public int expires_in;

    /// <summary>Ticks of the device's local clock; 0 is unknown.</summary>
    public long issued_at;

    public string? refresh_token;
    public string? scope;
    public string? token_type;
    public string? id_token;
    public string? device_secret;

    /// <summary>No server has taken it yet: one that refuses it minds something else than its age.</summary>
    [NonSerialized]
    internal bool isUntried;

    public AuthorizationToken() { }

    public AuthorizationToken(string? access_token, int expires_in, string? refresh_token, string? scope, string? token_type)
    {
        this.access_token = access_token;
        this.expires_in = expires_in;
        this.refresh_token = refresh_token;
        this.scope = scope;
        this.token_type = token_type;
        id_token = device_secret = "";
    }

    public string? AccessToken => access_token;
    public int ExpiresIn => expires_in;
    public string? RefreshToken => refresh_token;
    public string? TokenType => token_type;
    public string? IdToken => id_token;
    public string? DeviceSecret => device_secret;
    public string[] Scope => scope?.Split(' ') ?? [];

    public DateTime IssuedAt
    {
        get => Date(issued_at);
        set => issued_at = value.Ticks;
    }

    public bool IssuedAtIsNull => issued_at == 0;
    public DateTime ExpiresAt => Date(IssuedAt.Ticks + expires_in * TimeSpan.TicksPerSecond);
    public bool Expired => IsExpired();

    /// <summary>Takes over a newer token in place, so that all who hold this one see the new values.</summary>
    public void Refresh(AuthorizationToken other)
    {
        access_token = other.access_token;
        expires_in = other.expires_in;
        issued_at = other.IssuedAtIsNull ? Clock.LocalNow.Ticks : other.issued_at;
        refresh_token = other.refresh_token;
        scope = other.scope;
        token_type = other.token_type;
        id_token = other.id_token;
        device_secret = other.device_secret;
    }

    /// <summary>Safe for the log: of a secret it tells only whether there is one.</summary>
    public override string ToString() => $"""
        - Access token   : {Presence(access_token)}
        - Expires in     : {expires_in}
        - Issued at      : {issued_at}
        -                 -> {IssuedAt:s}
        - Refresh token  : {Presence(refresh_token)}
        - Scope          : {scope}
        - Token type     : {token_type}
        - ID Token       : {Presence(id_token)}
        - Device secret  : {Presence(device_secret)}

        """;

    protected virtual bool IsExpired() => ExpiresAt < Clock.LocalNow;

    static string Presence(string? secret) => string.IsNullOrEmpty(secret) ? "(none)" : "(present)";

    // The numbers come from a server or a file, and need not be a date at all.
    static DateTime Date(long ticks) => new(Math.Clamp(ticks, 0, DateTime.MaxValue.Ticks));
}
