/*
 * Joins two services into one storage client: the first grants an address for a resource path, the
 * second works on the file at that address. Each file operation awaits the grant before it touches
 * the blob store, so a refused grant ends it there. Only the list of metadata needs no address.
 */
using Newtonsoft.Json;
using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage.SasProvider;

/// <summary>The signed-access route: every operation gets a signed address from the storage server, and uses it once at the blob store.</summary>
public class CloudStorageSasService(ISasProviderService sasProviderService, IBlobStorageService blobStorageService) : ICloudStorageService
{
    /// <summary>
    /// The same progress goes to both requests, so a listener can see it run through twice.
    /// </summary>
    public async Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobStorageService.Create(create, Address(await sasProviderService.RequestCreateAccess(resourcePath, progress, token)), progress, token);

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobStorageService.Read(Address(await sasProviderService.RequestReadAccess(resourcePath, progress, token)), progress, token);

    public async Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobStorageService.Update(update, Address(await sasProviderService.RequestWriteAccess(resourcePath, progress, token)), progress, token);

    /// <summary>
    /// The identifier is first checked by the blob service, after the access has been granted.
    /// </summary>
    public async Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobStorageService.Delete(Address(await sasProviderService.RequestDeleteAccess(resourcePath, progress, token)), identifier, progress, token);

    /// <summary>
    /// Metadata needs no access of its own: the address for reading serves here too.
    /// </summary>
    public async Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await blobStorageService.GetMetadata(Address(await sasProviderService.RequestReadAccess(resourcePath, progress, token)), progress, token);

    public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default) =>
        sasProviderService.ListAll(progress, token);

    /// <summary>
    /// An answer without an address counts as malformed and fails here, before a request to the
    /// blob store is built.
    /// </summary>
    static Uri Address(SasResult granted) => granted.Token ?? throw new JsonSerializationException("The answer holds no signed address.");
}
