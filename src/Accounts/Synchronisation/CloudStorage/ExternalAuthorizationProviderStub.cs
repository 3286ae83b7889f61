using Vexo.Backend;
using Vexo.Backend.Authenticator;

namespace Quillfen.AccountServices.Profiles.Synchronization.CloudStorage;

/// <summary>Hands out the children's tokens from a list, where there is no backend.</summary>
public sealed class ExternalAuthorizationProviderStub : IExternalAuthorizationProviderService
{
    public sealed record Entry(string userId, string authToken);

    List<Entry> entries = [];

    public IAuthenticator? Authenticator { get; set; }
    public IEnumerable<Entry> Entries { get => entries; set => entries = [.. value]; }

    public Task<string> GetAuthorizationToken(string profileId, CancellationToken cancellationToken) =>
        entries.Find(entry => entry.userId == profileId) is { } known
            ? Task.FromResult(known.authToken)
            : Task.FromException<string>(new BackendException(HttpStatusCode.NotFound, $"UserId {profileId} is not known"));
}
