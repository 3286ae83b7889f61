using Zumlo.CloudStorage;

namespace Zumlo.Synchronization.Stubs;

/// <summary>A cloud in memory for synchronizers: renewing the token brings back the first one.</summary>
public sealed class CloudStorageServiceStubWithRefresh : CloudStorageServiceStub, ICloudStorageServiceWithRefreshableToken
{
    readonly string authTokenOriginal;

    public CloudStorageServiceStubWithRefresh(string authToken, INetworkStub networkStub, ICloudStorageStub storageStub)
        : base(authToken, networkStub, storageStub) => authTokenOriginal = authToken;

    public Task RefreshToken(CancellationToken cancellationToken)
    {
        AuthToken = authTokenOriginal;
        return Task.CompletedTask;
    }
}
