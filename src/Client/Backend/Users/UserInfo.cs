using Newtonsoft.Json;

namespace Vexo.Backend.UserBackend;

/// <summary>Somebody whom the user backend knows.</summary>
public interface IUserInfo
{
    string Id { get; }
    string UserName { get; }
}

/// <summary>A user's record. Its fields are the members of the backend's answers.</summary>
public abstract class UserInfoBase(string? id = null) : IUserInfo, IEquatable<UserInfoBase>
{
    [JsonProperty]
    string? id = id;

    public string Id => id ?? "";
    public abstract string UserName { get; set; }

    /// <summary>Whether it is the same user, whatever else has changed.</summary>
    public bool Equals(UserInfoBase? other) => other != null && id == other.id;

    public override bool Equals(object? obj) => obj?.GetType() == GetType() && Equals((UserInfoBase)obj);
    public override int GetHashCode() => id?.GetHashCode() ?? 0;
}

/// <summary>A student, whom the backend calls a profile.</summary>
public sealed class UserStudentInfo(string? id, string? identifier) : UserInfoBase(id), IEquatable<UserStudentInfo>
{
    [JsonProperty]
    string? identifier = identifier;

    public UserStudentInfo() : this(null, null) { }

    public override string UserName
    {
        get => identifier ?? "";
        set => identifier = value;
    }

    public bool Equals(UserStudentInfo? other) => base.Equals(other) && identifier == other.identifier;
    public override bool Equals(object? obj) => Equals(obj as UserStudentInfo);
    public override int GetHashCode() => HashCode.Combine(Id, identifier);
}

/// <summary>A teacher or a parent.</summary>
public sealed class UserTeacherInfo(string? id, string? firstName, string? lastName, string? email) : UserInfoBase(id), IEquatable<UserTeacherInfo>
{
    [JsonProperty]
    string? first_name = firstName, last_name = lastName, email = email;

    public UserTeacherInfo() : this(null, null, null, null) { }

    public string? FirstName => first_name;
    public string? LastName => last_name;
    public string? Email => email;
    public string FullName => $"{first_name} {last_name}";

    public override string UserName
    {
        get => FullName;
        set
        {
            var words = value.Trim(' ').Split(' ');
            first_name = words[0];
            if (words.Length > 1)
                last_name = words[1];
        }
    }

    public bool Equals(UserTeacherInfo? other) => base.Equals(other) && (first_name, last_name, email) == (other.first_name, other.last_name, other.email);
    public override bool Equals(object? obj) => Equals(obj as UserTeacherInfo);
    public override int GetHashCode() => HashCode.Combine(Id, first_name, last_name, email);
    public override string ToString() => $"{nameof(UserTeacherInfo)} (Id: {Id}, UserName: {UserName}, FullName: {FullName}, Email: {Email})";
}
