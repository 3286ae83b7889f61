using Vexo.Backend.Authenticator;

namespace Quillfen.AccountServices;

/// <summary>Asks the students' or the teachers' service who has signed in. Parents count as teachers.</summary>
public sealed class UserServiceAdapter(
    IUserTypeManager userTypeManager,
    IUserService<UserStudentInfo> userStudentService,
    IUserService<UserTeacherInfo> userTeacherService) : IUserService<IUserInfo>
{
    public IAuthenticable CurrentAuthenticator => ServiceOf(userTypeManager.UserType);

    public IAuthenticator? Authenticator { get => CurrentAuthenticator.Authenticator; set => CurrentAuthenticator.Authenticator = value; }

    public async Task<IUserInfo> GetUserInfo(CancellationToken cancellationToken) => userTypeManager.UserType == UserType.Student
        ? await userStudentService.GetUserInfo(cancellationToken)
        : await userTeacherService.GetUserInfo(cancellationToken);

    IAuthenticable ServiceOf(UserType UserType) => UserType switch
    {
        UserType.Student => userStudentService,
        UserType.Teacher or UserType.Parent => userTeacherService,
        _ => throw new ArgumentOutOfRangeException(nameof(UserType)),
    };
}
