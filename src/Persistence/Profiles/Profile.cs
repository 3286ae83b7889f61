using Vexo.Persistence;

namespace Zumlo.Profiles;

/// <summary>A player as the device stores it.</summary>
public sealed class Profile : IProfile, IEngineJsonHooks
{
    public const string DefaultId = "auto";
    public const string DefaultNickName = "";

    string id = DefaultId;
    string nickname = DefaultNickName;
    List<IProfileMetadata?>? data;

    public Profile() { }

    public Profile(string id, string nickname) => (this.id, this.nickname) = (id, nickname);

    public Profile(string id, string nickname, IEnumerable<IProfileMetadata> records) : this(id, nickname) => data = [.. records];

    public event ProfileHandler? onInternalUpdate, onUpdateTakenBack;

    public string Id { get => id; set => id = value; }
    public string Nickname { get => nickname; set => nickname = value; }
    public List<IProfileMetadata> Metadata => (data ??= [])!;

    public void InternalUpdate() => onInternalUpdate?.Invoke(this);
    public void TakeUpdateBack() => onUpdateTakenBack?.Invoke(this);

    public bool Equals(IProfile? other) => other?.Id == Id;
    public override bool Equals(object? obj) => Equals(obj as Profile);
    public override int GetHashCode() => Id.GetHashCode(StringComparison.Ordinal);
    public override string ToString() => $"Profile({Id}, {Nickname})";

    void IEngineJsonHooks.BeforeSerialize() { }

    // A record of a class that this release does not know was read as nothing.
    void IEngineJsonHooks.AfterDeserialize() => data?.RemoveAll(static record => record == null);
}

public static class ProfileExtensions
{
    /// <summary>The profile's record of this class.</summary>
    public static T? Get<T>(this IProfile profile) where T : class, IProfileMetadata => profile.Metadata.OfType<T>().FirstOrDefault();

    public static T GetOrCreate<T>(this IProfile profile) where T : class, IProfileMetadata, new()
    {
        if (profile.Get<T>() is { } record)
            return record;
        record = new();
        profile.Metadata.Add(record);
        return record;
    }
}
