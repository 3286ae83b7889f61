using System.Diagnostics.CodeAnalysis;
using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend;

/// <summary>Tells whether a client can sign its requests, and why not.</summary>
public static class AuthenticatorUtility
{
    public static void AssertAuthenticationReady(this IAuthenticable service)
    {
        if (!CanAuthenticate(service, out var exception))
            throw exception;
    }

    public static bool CanAuthenticate(IAuthenticable service, [NotNullWhen(false)] out Exception? exception) =>
        CanAuthenticate(service.Authenticator, out exception);

    public static bool CanAuthenticate(this IAuthenticator? authenticator, [NotNullWhen(false)] out Exception? exception)
    {
        exception = authenticator switch
        {
            null => new CannotAuthenticateException("Authenticator is null"),
            { CanAuthenticate: false } => new CannotAuthenticateException("Authentication is not ready"),
            _ => null,
        };
        return exception == null;
    }
}
