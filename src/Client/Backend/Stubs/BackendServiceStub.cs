using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>What the doubles of the backend's clients share. They answer from memory, and fail as the real clients do.</summary>
public class BackendServiceStub(IBackendStub backend, IAuthenticatorStub? authenticatorStub, INetworkStub? networkStub) : INetworkServiceStub
{
    public IBackendStub Backend => backend;
    public IAuthenticatorStub? AuthenticatorStub { get; set; } = authenticatorStub;
    public INetworkStub? Network { get; set; } = networkStub;
    public string? AuthorizationToken => AuthenticatorStub?.AuthToken;

    public virtual IAuthenticator? Authenticator
    {
        get => AuthenticatorStub;
        set => AuthenticatorStub = value as IAuthenticatorStub;
    }

    protected static BackendException Refusal(HttpStatusCode status, string message = "Emulated") => new(status, message);

    protected void EmulateAuthenticator()
    {
        if (!AuthenticatorStub.CanAuthenticate(out var exception))
            throw exception;
    }

    protected async Task EmulateNetwork(CancellationToken cancellationToken)
    {
        await After.Seconds(Network?.Delay ?? 0, cancellationToken);
        if (Network is { InternalError: true })
            throw Refusal(HttpStatusCode.InternalServerError, "Emulated internal server error");
        if (Network is null or { NetworkError: true })
            throw new BackendNetworkException("Emulated network error");
    }

    protected void EmulateInternalServerError()
    {
        if (Backend.InternalServerError)
            throw Refusal(HttpStatusCode.InternalServerError);
    }

    protected IBackendUserStub? GetUser() => GetUser(AuthorizationToken);
    protected IBackendUserStub? GetUser(string? token) => Backend.Users.FirstOrDefault(user => user.AuthorizationToken == token);
    protected IUserInfo EmulateGetUser() => GetUser()?.UserInfo ?? throw Refusal(HttpStatusCode.Unauthorized);

    /// <summary>How every operation begins: a signer that is not ready fails before the delay, the network after it.</summary>
    protected async Task EmulateRequest(CancellationToken cancellationToken)
    {
        EmulateAuthenticator();
        await EmulateNetwork(cancellationToken);
    }

    /// <summary>The user, who must not be a student.</summary>
    protected IUserInfo EmulateGetGrownUp() => EmulateGetUser() is not UserStudentInfo and var user ? user : throw Refusal(HttpStatusCode.Forbidden);

    protected UserStudentInfo? FindStudent(string id) => Backend.Students.FirstOrDefault(student => student.User.Id == id)?.User;
}

/// <summary>Accepts any report, unless the backend's double is switched to fail.</summary>
public class ActivityReportServiceStub(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : BackendServiceStub(backend, authenticator, networkStub)
{
    public virtual async Task<bool> PublishActivityReport(ActivityReport activityReport, CancellationToken cancellationToken)
    {
        await EmulateRequest(cancellationToken);
        try
        {
            EmulateInternalServerError();
            return true;
        }
        catch (BackendException e) when (e.StatusCode == HttpStatusCode.InternalServerError)
        {
            return false;
        }
    }
}

/// <summary>The double of <see cref="ClaimService"/>, and as idle.</summary>
public sealed class ClaimServiceStub(IBackendStub backend, IAuthenticatorStub? authenticator, INetworkStub? networkStub)
    : BackendServiceStub(backend, authenticator, networkStub);
