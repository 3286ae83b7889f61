using Newtonsoft.Json;
using Vexo.Persistence;

namespace Vexo.Backend.UserBackend;

/// <summary>Reads the teacher or parent who is signed in.</summary>
public sealed class UserTeacherService(string endPoint, ISerializor<string> serializer) : BackendService(endPoint, serializer), IUserService<UserTeacherInfo>
{
    public Task<UserTeacherInfo> GetUserInfo(CancellationToken cancellationToken) => Get<UserTeacherInfo>(["users", "me"], cancellationToken);
}

/// <summary>Reads and joins classes.</summary>
public sealed class GroupService(string endPoint, ISerializor<string> serializer) : BackendService(endPoint, serializer), IGroupService
{
    public Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken cancellationToken) => Get<GroupInfo>(["groups", groupId], cancellationToken);

    public Task<GroupInfo[]> GetGroupsInfo(CancellationToken cancellationToken) => Get<GroupInfo[]>(["groups"], cancellationToken);

    public Task<GroupInfo> JoinGroup(string groupCode, CancellationToken cancellationToken) =>
        Ask<GroupInfo>("POST", ["groups", "join"], OneMember("group_code", groupCode), cancellationToken);

    public Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken cancellationToken) =>
        Ask<GroupInfo>("POST", ["groups", groupId, "profiles"], OneMember("profile_id", profileId), cancellationToken);

    static string OneMember(string name, string value) => $"{{ \"{name}\": {JsonConvert.ToString(value)} }}";
}

/// <summary>Fetches a child's token for the cloud, as the very text that the backend sends.</summary>
public sealed class ExternalAuthorizationProviderService(string endPoint, ISerializor<string> serializer)
    : BackendService(endPoint, serializer), IExternalAuthorizationProviderService
{
    public async Task<string> GetAuthorizationToken(string profileId, CancellationToken cancellationToken)
    {
        var token = await Ask("GET", ["profiles", profileId, "token"], null, cancellationToken);
        // What no header can carry would never reach the cloud, never be refused there, and so never be renewed.
        return token.AsSpan().ContainsAnyExceptInRange(' ', '~') ? throw new BackendException(HttpStatusCode.OK, "The answer is no token.") : token;
    }
}

/// <summary>The client for activity reports. It is bound and signed like the others, and has nothing to send yet.</summary>
public sealed class ActivityReportService(string endPoint, ISerializor<string> serializer) : BackendService(endPoint, serializer);

/// <summary>The client for a user's claims. It is bound and signed like the others, and has nothing to ask yet.</summary>
public sealed class ClaimService(string endPoint, ISerializor<string> serializer) : BackendService(endPoint, serializer);
