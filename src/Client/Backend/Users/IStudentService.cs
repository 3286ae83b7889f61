using Vexo.Backend.UserBackend;

namespace UserBackend.Student;

/// <summary>Reads and renames students.</summary>
public interface IStudentService : IUserService<UserStudentInfo>
{
    /// <summary>Answers with the record as the backend has stored it.</summary>
    Task<UserStudentInfo> UpdateStudent(UserStudentInfo student, CancellationToken cancellationToken);

    Task<UserStudentInfo> GetStudent(string id, CancellationToken cancellationToken);
}
