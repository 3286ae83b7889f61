using Vexo.Backend.OAuth;

namespace Zumlo.Family.Synchronization;

/// <summary>Hands out the token of whoever is signed in now.</summary>
public interface IAuthorizationTokenProvider
{
    AuthorizationToken? AuthorizationToken { get; }
}
