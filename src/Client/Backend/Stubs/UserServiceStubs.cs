using UserBackend.Student;
using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>Answers with the user of the backend's double, or with nothing if that user is of the other kind.</summary>
public abstract class UserServiceStubBase<T>(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : BackendServiceStub(backend, authenticator, networkStub), IUserService<T> where T : class, IUserInfo
{
    // Whatever signer is bound later, the emulation keeps its own.
    IAuthenticator? IAuthenticable.Authenticator { get; set; }

    public async Task<T> GetUserInfo(CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        var user = GetUser() ?? throw Refusal(HttpStatusCode.NotFound, "User not found");
        return (user.UserInfo as T)!;
    }
}

public sealed class UserTeacherServiceStub(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : UserServiceStubBase<UserTeacherInfo>(backend, authenticator, networkStub);

public sealed class UserStudentServiceStub(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : UserServiceStubBase<UserStudentInfo>(backend, authenticator, networkStub), IStudentService
{
    public async Task<UserStudentInfo> UpdateStudent(UserStudentInfo student, CancellationToken cancellationToken)
    {
        var stored = await GetStudent(student.Id, cancellationToken);
        stored.UserName = student.UserName;
        return stored;
    }

    public async Task<UserStudentInfo> GetStudent(string id, CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        EmulateGetGrownUp();
        return FindStudent(id) ?? throw Refusal(HttpStatusCode.NotFound, $"user {id} not found");
    }
}
