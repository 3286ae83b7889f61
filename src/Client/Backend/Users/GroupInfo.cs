namespace Vexo.Backend.UserBackend;

/// <summary>A class of students, which the backend calls a group.</summary>
public sealed class GroupInfo : IEquatable<GroupInfo>
{
    string? id, name, code;
    List<UserStudentInfo>? profiles = [];

    public string? Id { get => id; set => id = value; }
    public string? Name { get => name; set => name = value; }

    /// <summary>What a student types to join.</summary>
    public string? Code { get => code; set => code = value; }

    public IEnumerable<UserStudentInfo> Profiles
    {
        get => profiles ?? [];
        set => profiles = [.. value];
    }

    public bool Equals(GroupInfo? other) =>
        other != null && (id, name, code) == (other.id, other.name, other.code) && Profiles.SequenceEqual(other.Profiles);

    public override bool Equals(object? obj) => Equals(obj as GroupInfo);
    public override int GetHashCode() => HashCode.Combine(id, name, code);
}
