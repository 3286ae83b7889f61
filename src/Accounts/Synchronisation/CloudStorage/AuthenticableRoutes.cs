using Vexo.Backend.Authenticator;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.FrontEndProxy;
using Zumlo.CloudStorage.SasProvider;

namespace Quillfen.AccountServices.Profiles.Synchronization.CloudStorage;

/// <summary>A route to the cloud that is told who signs its requests.</summary>
public interface IAuthenticableCloudStorageService : ICloudStorageService, IAuthenticable;

public interface IAuthenticableSasProviderService : ISasProviderService, IAuthenticable;

public sealed class AuthenticableCloudStorageFrontEndProxyService(string uri, int seconds = Service.Patience)
    : CloudStorageFrontEndProxyServiceBase(uri, seconds), IAuthenticableCloudStorageService
{
    public IAuthenticator? Authenticator { get; set; }

    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders()
    {
        Dictionary<string, string> headers = [];
        Authenticator?.AuthenticateRequestHeaders(headers);
        return headers;
    }
}

public sealed class AuthenticableSasProviderService(string uri, int seconds) : SasProviderService(uri, seconds), IAuthenticableSasProviderService
{
    public IAuthenticator? Authenticator { get; set; }

    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders()
    {
        Dictionary<string, string> headers = new(base.GetHeaders());
        Authenticator?.AuthenticateRequestHeaders(headers);
        return headers;
    }
}

/// <summary>Only the requests for an address are signed: the blob store never sees a token.</summary>
public sealed class AuthenticableCloudStorageSasService(IBlobStorageService blobStorageService, IAuthenticableSasProviderService provider)
    : CloudStorageSasService(provider, blobStorageService), IAuthenticableCloudStorageService
{
    public IAuthenticator? Authenticator { get => provider.Authenticator; set => provider.Authenticator = value; }
}

/// <summary>The cloud in memory. It goes by its own token, whoever signs.</summary>
public sealed class AuthenticableCloudStorageServiceStub(string authToken, INetworkStub networkStub, ICloudStorageStub storageStub)
    : CloudStorageServiceStub(authToken, networkStub, storageStub), IAuthenticableCloudStorageService
{
    public IAuthenticator? Authenticator { get; set; }
}
