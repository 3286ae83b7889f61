using System.Reactive.Threading.Tasks;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.SasProvider;
using Zumlo.Synchronization;

namespace Zumlo.Family.Synchronization;

/// <summary>The cloud storage of the signed-in parent.</summary>
public sealed class CloudStorageService(ILoginAccessController loginAccessController, IAuthorizationTokenProvider tokenProvider, string address)
    : CloudStorageSasService(new SasProviderService(tokenProvider, address, Service.Patience), new BlobStorageService(Service.Patience)), ICloudStorageServiceWithRefreshableToken
{
    /// <summary>The new token reaches the next request through the session.</summary>
    public Task RefreshToken(CancellationToken cancellationToken) => loginAccessController.RefreshSession().DefaultIfEmpty().ToTask(cancellationToken);
}

/// <summary>Asks for signed addresses with whatever token the parent has at that moment.</summary>
public sealed class SasProviderService(IAuthorizationTokenProvider authorizationTokenProvider, string uri, int seconds)
    : CloudStorage.SasProvider.SasProviderService(uri, seconds)
{
    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders() =>
        [.. base.GetHeaders(), new("Authorization", $"bearer {authorizationTokenProvider.AuthorizationToken?.access_token}")];
}
