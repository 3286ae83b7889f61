namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>The people and classes of a backend that lives in memory.</summary>
public interface IBackendStub
{
    bool InternalServerError { get; }

    /// <summary>The students, then the teachers.</summary>
    IEnumerable<IBackendUserStub> Users { get; }

    IEnumerable<BackendStudentStub> Students { get; }
    IEnumerable<BackendGroupStub> Groups { get; }

    GroupInfo GetGroupFromStub(BackendGroupStub group);
}

public sealed class BackendStub : IBackendStub
{
    List<BackendStudentStub>? students;
    List<BackendTeacherStub>? teachers;
    List<BackendGroupStub>? groups;
    bool internalServerError;

    public bool InternalServerError { get => internalServerError; set => internalServerError = value; }
    public IEnumerable<BackendStudentStub> Students { get => students ??= []; set => students = [.. value]; }
    public IEnumerable<BackendTeacherStub> Teachers { get => teachers ??= []; set => teachers = [.. value]; }
    public IEnumerable<BackendGroupStub> Groups { get => groups ??= []; set => groups = [.. value]; }
    public IEnumerable<IBackendUserStub> Users => Students.Concat<IBackendUserStub>(Teachers);

    public GroupInfo GetGroupFromStub(BackendGroupStub group) => new()
    {
        Id = group.id,
        Name = group.name,
        Code = group.code,
        Profiles = Students.Select(static student => student.User).Where(student => group.students.Contains(student.Id)),
    };
}

/// <summary>A class, with the ids of its members.</summary>
public sealed class BackendGroupStub
{
    public string id = "", name = "", code = "";
    public List<string> teachers = [], students = [];
}

public interface IBackendUserStub
{
    string? AuthorizationToken { get; }
    IUserInfo UserInfo { get; }
}

public abstract class BackendUserStub<T> : IBackendUserStub where T : IUserInfo, new()
{
    public T user = new();

    public T User => user;
    public IUserInfo UserInfo => user;

    /// <summary>Nobody has one, so a signer without a token is the first user.</summary>
    public string? AuthorizationToken => null;
}

public sealed class BackendStudentStub : BackendUserStub<UserStudentInfo>;

public sealed class BackendTeacherStub : BackendUserStub<UserTeacherInfo>;
