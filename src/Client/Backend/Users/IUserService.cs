using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend;

/// <summary>Asks the backend who is signed in.</summary>
public interface IUserService<T> : IAuthenticable where T : IUserInfo
{
    Task<T> GetUserInfo(CancellationToken cancellationToken);
}

/// <summary>The classes of whoever is signed in.</summary>
public interface IGroupService : IAuthenticable
{
    Task<GroupInfo> GetGroupInfo(string groupId, CancellationToken cancellationToken);
    Task<GroupInfo[]> GetGroupsInfo(CancellationToken cancellationToken);

    /// <summary>The status 404 means that no class has this code.</summary>
    Task<GroupInfo> JoinGroup(string groupCode, CancellationToken cancellationToken);

    Task<GroupInfo> AddStudentToGroup(string profileId, string groupId, CancellationToken cancellationToken);
}

/// <summary>Fetches the token that opens a child's files in the cloud.</summary>
public interface IExternalAuthorizationProviderService : IAuthenticable
{
    Task<string> GetAuthorizationToken(string profileId, CancellationToken cancellationToken);
}
