using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage;

/// <summary>
/// Writing and deleting without knowing the version. Whoever writes between the look and the deed makes them fail with status 412.
/// Nothing in the game uses this class. The synchronizers know the version.
/// </summary>
public static class CloudStorageServiceExtensions
{
    public static async Task<UpdateResult> CreateOrUpdate(
        this ICloudStorageService service, CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        await IdentifierOf(service, resourcePath, token) is { } identifier
            ? await service.Update(new() { File = create.File, Identifier = identifier, Metadata = create.Metadata }, resourcePath, progress, token)
            : await service.Create(create, resourcePath, progress, token);

    /// <summary>A file that is missing is as good as deleted.</summary>
    public static async Task SafeDelete(this ICloudStorageService service, string resourcePath, CancellationToken token = default)
    {
        if (await IdentifierOf(service, resourcePath, token) is { } identifier)
            await service.Delete(resourcePath, identifier, null, token);
    }

    static async Task<string?> IdentifierOf(ICloudStorageService service, string resourcePath, CancellationToken token)
    {
        try
        {
            return (await service.GetMetadata(resourcePath, null, token)).GetIdentifier();
        }
        catch (CloudStorageBackendException e) when (e.StatusCode == 404)
        {
            return null;
        }
    }
}
