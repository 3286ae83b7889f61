namespace Quillfen.AccountServices;

/// <summary>A face that a child can choose. A profile stores only its name.</summary>
public sealed record Avatar(string Name, string Picture);

/// <summary>All faces, in the order in which one leafs through them.</summary>
public sealed class ProfileAvatarBundle(params IReadOnlyList<Avatar> avatarSprites)
{
    const string Names = "bear cat duck fox frog hedgehog mouse rabbit blueberry cherry lemon pear pineapple plum strawberry watermelon";

    /// <summary>The animals and fruits that come with the game.</summary>
    public static ProfileAvatarBundle Standard => new([.. Names.Split(' ').Select(static name => new Avatar($"avatar-{name}", $"{Art}avatar-{name}"))]);

    public IReadOnlyList<Avatar> Avatars => avatarSprites;
    public Avatar AvatarDefault => avatarSprites[0];

    public Avatar GetAvatarAt(int index) => avatarSprites[index];
    public Avatar? GetAvatar(string? name) => avatarSprites.FirstOrDefault(avatar => avatar.Name == name);

    /// <summary>One that nobody else has, while there is one: a child who cannot read finds its game by the face.</summary>
    public Avatar GetRandomAvatar(params IEnumerable<IProfile> others)
    {
        var taken = others.Select(static other => other.GetAvatar()).ToHashSet();
        List<Avatar> free = [.. avatarSprites.Where(avatar => !taken.Contains(avatar.Name))];
        var choice = free.Count > 0 ? free : avatarSprites;
        return choice[Chance.Whole(0, choice.Count)];
    }

    /// <summary>That of the default for one that is not here.</summary>
    public int GetAvatarIndex(Avatar? picture) => avatarSprites.Index().FirstOrDefault(entry => entry.Item == picture).Index;

    /// <inheritdoc cref="GetAvatarIndex(Avatar?)"/>
    public int GetAvatarIndex(string? name) => GetAvatarIndex(GetAvatar(name));
}
