using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>
/// A backend's double as a settings record of its own, which several settings can share.
/// Nothing in the game uses this file. The settings hold the doubles themselves.
/// </summary>
public sealed class BackendScriptableStub : IBackendStub
{
    public BackendStub stub = new();

    public bool InternalServerError => stub.InternalServerError;
    public IEnumerable<IBackendUserStub> Users => stub.Users;
    public IEnumerable<BackendStudentStub> Students => stub.Students;
    public IEnumerable<BackendGroupStub> Groups => stub.Groups;

    public GroupInfo GetGroupFromStub(BackendGroupStub group) => stub.GetGroupFromStub(group);
}

/// <summary>A signer's double as a settings record.</summary>
public sealed class AuthenticatorScriptableStub : IAuthenticatorStub
{
    public AuthenticatorStub stub = new();

    public string? AuthToken => stub.AuthToken;
    public bool CanAuthenticate => stub.CanAuthenticate;

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) => stub.AuthenticateRequestHeaders(headers);
}

/// <summary>A network's double as a settings record.</summary>
public sealed class ScriptableNetworkStub : INetworkStub
{
    public NetworkStub stub = new();

    public float Delay => stub.Delay;
    public bool InternalError => stub.InternalError;
    public bool NetworkError => stub.NetworkError;
}

/// <summary>The double for activity reports as a settings record.</summary>
public sealed class ActivityReportServiceScriptableStub : IAuthenticable
{
    public ActivityReportServiceStub stub = new(new BackendStub(), new AuthenticatorStub(), new NetworkStub());

    public IAuthenticator? Authenticator { get => stub.AuthenticatorStub; set => stub.Authenticator = value; }

    public Task<bool> PublishActivityReport(ActivityReport activityReport, CancellationToken cancellationToken) =>
        stub.PublishActivityReport(activityReport, cancellationToken);
}
