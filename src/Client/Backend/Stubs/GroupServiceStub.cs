using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>Reads and joins the classes of the backend's double.</summary>
public sealed class GroupServiceStub(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : BackendServiceStub(backend, authenticator, networkStub), IGroupService
{
    // Whatever signer is bound later, the emulation keeps its own.
    IAuthenticator? IAuthenticable.Authenticator { get; set; }

    public async Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        var user = EmulateGetUser();
        var group = Backend.Groups.FirstOrDefault(one => one.id == groupId) ?? throw Refusal(HttpStatusCode.NotFound);
        return group.teachers.Contains(user.Id) ? Backend.GetGroupFromStub(group) : throw Refusal(HttpStatusCode.Forbidden);
    }

    public async Task<GroupInfo[]> GetGroupsInfo(CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        var id = EmulateGetUser().Id;
        return [.. Backend.Groups.Where(group => group.students.Contains(id) || group.teachers.Contains(id)).Select(Backend.GetGroupFromStub)];
    }

    public async Task<GroupInfo> JoinGroup(string groupCode, CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        var user = EmulateGetUser();
        if (user is UserTeacherInfo)
            throw Refusal(HttpStatusCode.Forbidden);
        return Add(user.Id, Backend.Groups.FirstOrDefault(group => group.code == groupCode) ?? throw Refusal(HttpStatusCode.Unauthorized));
    }

    public async Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        var user = EmulateGetGrownUp();
        var group = Backend.Groups.FirstOrDefault(one => one.id == groupId && one.teachers.Contains(user.Id)) ?? throw Refusal(HttpStatusCode.Unauthorized);
        return FindStudent(profileId) == null ? throw Refusal(HttpStatusCode.NotFound) : Add(profileId, group);
    }

    GroupInfo Add(string studentId, BackendGroupStub group)
    {
        if (!group.students.Contains(studentId))
            group.students.Add(studentId);
        return Backend.GetGroupFromStub(group);
    }
}
