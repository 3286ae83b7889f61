namespace Vexo.Backend.Authenticator;

/// <summary>Signs requests in the name of whoever is signed in.</summary>
public interface IAuthenticator
{
    bool CanAuthenticate { get; }
    void AuthenticateRequestHeaders(IDictionary<string, string> headers);

    /// <summary>Has a signed request sent. A signer that can renew itself sends it again when the server refuses the signature.</summary>
    Task<T> Send<T>(Func<Task<T>> request, CancellationToken cancellationToken) => request();
}

/// <summary>A client that is given its signer after it was made.</summary>
public interface IAuthenticable
{
    IAuthenticator? Authenticator { get; set; }
}

public sealed class CannotAuthenticateException(string message = "Cannot authenticate now") : Exception(message);
