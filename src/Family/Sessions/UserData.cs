namespace Zumlo.Family;

/// <summary>What the backend tells of an account.</summary>
public sealed class UserData
{
    public User? user;
}

public sealed class User
{
    internal const string StubPrefix = "stub_user_";

    public string? uuid, name, username, countryCode, primaryUsage, email;
    public UserAvatar? avatar;

    /// <summary>An anonymous account, made so that a family can play before anybody signs in.</summary>
    public bool IsStub => IsStubName(username);

    internal static bool IsStubName(string? username) => username?.StartsWith(StubPrefix, StringComparison.Ordinal) ?? false;
}

public sealed class UserAvatar
{
    public string? type, id, bitmojiAvatarId, url, contentType;
    public int width, height;

    public override string ToString() =>
        $"UserAvatar  type:{type} \n id:{id} \n bitmojiAvatarId:{bitmojiAvatarId} \n url:{url} \n contentType:{contentType} \n width:{width} \n height:{height}";
}
