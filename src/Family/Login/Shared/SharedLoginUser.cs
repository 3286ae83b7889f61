using Newtonsoft.Json;

namespace Zumlo.Family.Login;

/// <summary>The accounts that the maker's apps on one device share, the latest first. The other apps read these very names.</summary>
public sealed class SharedLoginUsersList(SharedLoginUser[]? users, SharedLoginUser[]? stubUsers)
{
    public readonly SharedLoginUser[] users = [.. users?.OfType<SharedLoginUser>() ?? []];
    public readonly SharedLoginUser[] stubUsers = [.. stubUsers?.OfType<SharedLoginUser>() ?? []];

    public int Count => users.Length + stubUsers.Length;

    /// <exception cref="JsonException">It is no such list.</exception>
    public static SharedLoginUsersList Parse(string? text) => JsonConvert.DeserializeObject<SharedLoginUsersList>(text ?? "") ?? new([], []);

    public SharedLoginUsersList Where(Predicate<SharedLoginUser> isKept) => new(Array.FindAll(users, isKept), Array.FindAll(stubUsers, isKept));
}

public sealed class SharedLoginUser
{
    public string? username, uuid, name;
    public UserAvatar? avatar;
    public SharedLoginOauthData? oauth;
    public string? environment;

    [JsonIgnore] public bool IsStubUser => User.IsStubName(username);
    public string is_stub_user => IsStubUser.ToString();

    public override string ToString() => $"username:{username} uuid:{uuid} name:{name} avatar:{avatar} oauth:{oauth}";
}

/// <summary>What another app exchanges for a token of its own.</summary>
public sealed class SharedLoginOauthData
{
    /// <summary>Milliseconds since 1970.</summary>
    public long expires;

    public string? id_token, device_secret;

    public override string ToString() => $"expires:{expires}";
}
