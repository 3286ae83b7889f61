using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage;

/// <summary>
/// Files of one user in cloud storage. Everything ends with its result, as cancelled,
/// or with a <see cref="CloudStorageExceptionBase"/>; a missing file is status 404.
/// </summary>
public interface ICloudStorageService
{
    Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);
    Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Replaces the version that the request names; any other is refused with status 412.</summary>
    Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Deletes the version of this identifier; any other is refused with status 412.</summary>
    Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default);

    Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);

    /// <summary>Every file of the user, by its path in lower case.</summary>
    Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default);
}
