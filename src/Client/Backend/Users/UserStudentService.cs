using UserBackend.Student;
using Vexo.Persistence;

namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>Reads and renames students at the real backend, whatever its namespace says.</summary>
public sealed class UserStudentService(string endPoint, ISerializor<string> serializer) : BackendService(endPoint, serializer), IStudentService
{
    public Task<UserStudentInfo> UpdateStudent(UserStudentInfo student, CancellationToken cancellationToken) =>
        Ask<UserStudentInfo>("PUT", ["profiles", student.Id], new EngineJsonSerializor().Serialize(student), cancellationToken);

    public Task<UserStudentInfo> GetStudent(string id, CancellationToken cancellationToken) => Get<UserStudentInfo>(["profiles", id], cancellationToken);

    public Task<UserStudentInfo> GetUserInfo(CancellationToken cancellationToken) => GetStudent("me", cancellationToken);
}
