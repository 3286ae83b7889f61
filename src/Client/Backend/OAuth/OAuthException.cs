using Zumlo.Synchronization;

namespace Vexo.Backend.OAuth;

/// <summary>A sign-in, a renewal or a revoke that failed. If no answer came, a <see cref="BackendNetworkException"/> lies inside.</summary>
public sealed class OAuthException(string message, Exception? innerException = null) : Exception(message, innerException), IGrantRefusal
{
    /// <summary>The status of the service's answer; 0 without one.</summary>
    public int Status { get; init; }

    /// <summary>The service's own word for the reason, such as "invalid_grant" or "access_denied".</summary>
    public string? Error { get; init; }

    /// <summary>The service has said no, so trying again will not help.</summary>
    public bool IsRefusal => Status is 400 or 401 || Status is 0 or 200 && Error != null;

    public bool IsInvalidGrant => Error == "invalid_grant";

    /// <summary>The user has said no on the sign-in page.</summary>
    public bool IsDeclined => Status == 0 && Error == "access_denied";

    /// <summary>Another program holds the port on which the browser would answer.</summary>
    public bool IsPortBusy { get; init; }

    /// <summary>Nothing on this machine shows the sign-in page.</summary>
    public bool IsBrowserMissing { get; init; }
}

/// <summary>A step of signing in or out that cannot be taken now.</summary>
public sealed class LoginException(string message) : Exception(message);

/// <summary>How a token endpoint tells a failure. An empty <see cref="error"/> is one too.</summary>
public sealed class JsonError
{
    public string? error, error_description;
}
