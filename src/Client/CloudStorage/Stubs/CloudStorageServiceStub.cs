/*
 * Plays the cloud storage in memory, with its delays, status codes and version checks. Every
 * operation first passes Reach, which checks sizes and throws the failures set in the network
 * stub, so a failed call leaves the store untouched. Create and Update then meet in Write, which
 * stores the content and fills in the metadata a server would add. Files belong to the AuthToken
 * that created them, and their identifier is the MD5 of their content.
 */
using System.Globalization;
using Quillfen.Net.Http;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.Utilities;
using static Zumlo.CloudStorage.Utilities.Constants;

namespace Zumlo.CloudStorage;

/// <summary>Stands in for the cloud storage where there is no server. Several of them can share one store, as devices share a cloud.</summary>
public class CloudStorageServiceStub(string authToken, INetworkStub networkStub, ICloudStorageStub storageStub) : ICloudStorageService
{
    /// <summary>
    /// Seconds between two progress reports.
    /// </summary>
    const float ProgressInterval = 0.05f;

    /// <summary>The <see cref="NowDateTimeOffset"/> for keeping profiles: they date their edits in universal time.</summary>
    public static TimeSpan OffsetToUniversalTime => -Clock.WallClock.GetLocalNow().Offset;

    public INetworkStub NetworkStub { get; } = networkStub;
    /// <summary>
    /// Decides whose files are seen: after a change, files stored under the former token are no
    /// longer found by Read or Update.
    /// </summary>
    public string AuthToken { get; set; } = authToken;

    /// <summary>How far this cloud's clock is ahead of the device's local one.</summary>
    public TimeSpan NowDateTimeOffset { get; set; }

    public async Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach(resourcePath, create.File, token);
        // Only this user's files count; another user may have the same path.
        if (storageStub.Contains(resourcePath, AuthToken))
            throw new CloudStorageBackendException(403, $"Resource {resourcePath} of user {AuthToken} is already created");
        var resource = new CloudStorageStub.Resource { authToken = AuthToken, path = resourcePath };
        storageStub.Add(resource);
        return await Write(resource, create, isNew: true, progress, token);
    }

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach(resourcePath, [], token);
        var resource = storageStub.Get(resourcePath, AuthToken) ?? throw Missing($"Resource {resourcePath} not found for user {AuthToken}");
        await EmulateProgress(1, progress, token);
        return new() { File = resource.Data, Metadata = resource.Metadata };
    }

    public async Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach(resourcePath, update.File, token);
        var resource = storageStub.Get(resourcePath, AuthToken) ?? throw Missing($"Resource {resourcePath} of user {AuthToken} not found");
        // The caller must name the version it read. If another client has written different
        // content since, the identifiers differ and nothing is overwritten.
        if (resource.identifier != update.Identifier)
            throw new CloudStorageBackendException(412, $"Resource {resourcePath} of user {AuthToken} cannot be replace: md5 do not match");
        return await Write(resource, update, isNew: false, progress, token);
    }

    public async Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach(resourcePath, [], token);
        // Searches by path alone, so another user's file answers 401 here, where Read and Update
        // answer 404.
        var resource = storageStub.Get(resourcePath) ?? throw Missing($"Resource {resourcePath} not found for token");
        if (resource.authToken != AuthToken)
            throw new CloudStorageBackendException(401, $"Unauthorized resource {resourcePath} for token");
        if (resource.identifier != identifier)
            throw new CloudStorageBackendException(412, $"Cannot delete because resource {resourcePath} md5 does not match");
        storageStub.Remove(resource);
    }

    public async Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach(resourcePath, [], token);
        var resource = storageStub.Get(resourcePath, AuthToken) ?? throw Missing($"Resource {resourcePath} not found");
        await EmulateProgress(0.5f, progress, token);
        return new() { Metadata = resource.Metadata };
    }

    public async Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default)
    {
        await Reach("", [], token);
        await EmulateProgress(1, progress, token);
        // ToDictionary throws if a user has one path twice; Create keeps that from happening by
        // refusing a path in use.
        return new() { Inventory = storageStub.GetResources(AuthToken).ToDictionary(static file => file.path, static file => new MetadataResult { Metadata = file.Metadata }) };
    }

    /// <summary>The way to the cloud, with all that can go wrong on it.</summary>
    Task Reach(string resourcePath, byte[] body, CancellationToken token)
    {
        CloudStorageUtility.AssertUriLength(resourcePath);
        CloudStorageUtility.AssertRequestBodySize(body);
        // A network error goes before a status code. With SingleError and both set, the first call
        // fails here, the second with the status, and the third gets through.
        if (NetworkStub.NetworkError)
        {
            NetworkStub.NetworkError = !NetworkStub.SingleError;
            throw new CloudStorageNetworkException("Simulated network error");
        }
        // Only a successful call waits for the delay; failures come at once.
        var status = (HttpStatusCode)NetworkStub.HttpStatusCode;
        if (status.IsSuccessStatusCode())
            return After.Seconds(NetworkStub.Delay, token);
        if (NetworkStub.SingleError)
            NetworkStub.HttpStatusCode = 200;
        throw new CloudStorageBackendException((int)status, status.ToString());
    }

    async Task<UpdateResult> Write(CloudStorageStub.Resource resource, CreateRequest content, bool isNew, IProgress<float>? progress, CancellationToken token)
    {
        // These three are set before the first wait, so others who share the store see the new
        // content while progress still runs. Null metadata keeps what the file had.
        resource.Data = content.File;
        resource.Metadata = content.Metadata;
        resource.identifier = MD5Utility.CalculateBase64EncodedMD5(content.File);
        await EmulateProgress(1, progress, token);

        // Taken after the progress, so it dates the end of the write. With an offset of minus two
        // hours, a local 14:00 is written as 12:00.
        var now = (Clock.LocalNow + NowDateTimeOffset).ToString(CultureInfo.InvariantCulture);
        // Metadata hands out a copy, so the changes below reach the store only when it is set
        // again at the end.
        var (data, metadata) = (resource.Data, resource.Metadata);
        // The same content gives the same identifier, so rewriting equal bytes does not count as a
        // new version.
        metadata[MetadataField.Identifier] = metadata[MetadataField.Md5Hash] = metadata[MetadataField.ETag] = resource.identifier;
        // Computed from the stored text, so for bytes that are not text it can differ from the
        // identifier.
        metadata[MetadataField.ContentMD5] = MD5Utility.CalculateBase64EncodedMD5(data);
        // An update leaves the creation time as the metadata has it: the old one, if the request
        // brought no metadata.
        if (isNew)
            metadata[MetadataField.CreatedOn] = now;
        metadata[MetadataField.LastModified] = now;
        metadata[MetadataField.ContentLength] = data.Length.ToString(CultureInfo.InvariantCulture);
        metadata[MetadataField.FileName] = Path.GetFileName(resource.path);
        metadata[MetadataField.ContentType] = "json";
        resource.Metadata = metadata;
        return new() { PathToResource = resource.path, Metadata = metadata };
    }

    /// <summary>Takes time only for somebody who watches.</summary>
    static async Task EmulateProgress(float duration, IProgress<float>? progress, CancellationToken token)
    {
        // A duration of 0.5 reports about ten steps: 0.1, 0.2 and so on. Math.Min caps the last
        // step, so the final report is exactly 1.
        for (var elapsed = 0f; progress != null && elapsed < duration;)
        {
            await After.Seconds(ProgressInterval, token);
            elapsed = Math.Min(elapsed + ProgressInterval, duration);
            progress.Report(elapsed / duration);
        }
    }

    static CloudStorageBackendException Missing(string message) => new(404, message);
}
