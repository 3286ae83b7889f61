using System.Globalization;
using Newtonsoft.Json;
using Zumlo.Profiles.Synchronization.Metadata;

namespace Quillfen.AccountServices;

/// <summary>A profile's language and avatar. They follow it through the cloud.</summary>
public sealed class ProfileSettings : IProfileMetadata, IProfileCloudMetadata, IEquatable<ProfileSettings>
{
    string? cultureName, avatar, version;

    public string? CultureName { get => cultureName; set => cultureName = value; }
    public string? Avatar { get => avatar; set => avatar = value; }
    public string? Version { get => version; set => version = value; }

    [JsonIgnore]
    public CultureInfo Culture { get => new(cultureName!); set => cultureName = value.Name; }

    public static bool operator ==(ProfileSettings? one, ProfileSettings? other) => Equals(one, other);
    public static bool operator !=(ProfileSettings? one, ProfileSettings? other) => !Equals(one, other);

    public bool Equals(ProfileSettings? other) => other is not null && (cultureName, avatar) == (other.cultureName, other.avatar);
    public bool Equals(IProfileMetadata? other) => Equals(other as ProfileSettings);
    public override bool Equals(object? obj) => Equals(obj as ProfileSettings);
    public override int GetHashCode() => (cultureName?.GetHashCode() ?? 0) * 397 ^ (avatar?.GetHashCode() ?? 0);
}

/// <summary>Notes on this device that the settings hold a choice which the cloud has not got. Without it a restart would take them for the older ones.</summary>
public sealed class UnsentChoice : IProfileMetadata
{
    /// <summary>In universal time.</summary>
    public DateTime madeAt;

    public bool Equals(IProfileMetadata? other) => other is UnsentChoice choice && choice.madeAt == madeAt;
    public override bool Equals(object? obj) => Equals(obj as IProfileMetadata);
    public override int GetHashCode() => madeAt.GetHashCode();
}

/// <summary>The classes that a profile belongs to. They stay on this device.</summary>
public sealed class ProfileGroupMetadata : IProfileMetadata, IEquatable<ProfileGroupMetadata>
{
    List<GroupInfo>? groups = [];

    public IEnumerable<GroupInfo> Groups
    {
        get => Held;
        set
        {
            List<GroupInfo> given = [.. value]; // it may be a view of the very list
            Held.Clear();
            Held.AddRange(given);
        }
    }

    List<GroupInfo> Held => groups ??= [];

    public void AddGroup(GroupInfo group) => Held.Add(group);

    public bool Equals(ProfileGroupMetadata? other) => other != null && Held == other.Held;
    public bool Equals(IProfileMetadata? other) => Equals(other as ProfileGroupMetadata);
    public override bool Equals(object? obj) => Equals(obj as ProfileGroupMetadata);
    public override int GetHashCode() => Held.GetHashCode();
}
