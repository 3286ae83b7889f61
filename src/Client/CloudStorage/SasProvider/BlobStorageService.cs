/*
 * Turns each file operation into one HTTP request on a signed address, and the answer's headers
 * into a metadata dictionary. Create and Update meet in PutRequest, which checks the content
 * before anything is sent. Requests come from BuildRequest and go out through Service.SendRequest,
 * which turns protocol, data and connection failures into the exceptions of the cloud storage. The
 * identifier in the metadata is the entity tag, and Update and Delete need it back to name the
 * version they change.
 */
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.Utilities;
using static Zumlo.CloudStorage.Utilities.Constants;

namespace Zumlo.CloudStorage.SasProvider;

/// <summary>One operation on the file at a signed address.</summary>
public interface IBlobStorageService
{
    Task<UpdateResult> Create(CreateRequest create, Uri uri, IProgress<float>? progress = null, CancellationToken token = default);
    Task<ReadResult> Read(Uri uri, IProgress<float>? progress = null, CancellationToken token = default);
    Task<UpdateResult> Update(UpdateRequest update, Uri uri, IProgress<float>? progress = null, CancellationToken token = default);
    Task Delete(Uri uri, string identifier, IProgress<float>? progress = null, CancellationToken token = default);
    Task<MetadataResult> GetMetadata(Uri uri, IProgress<float>? progress = null, CancellationToken token = default);
}

/// <summary>Speaks with the blob store itself. The address is all the permission there is, and the entity tag names the version.</summary>
public sealed class BlobStorageService(int timeout) : IBlobStorageService
{
    /// <summary>
    /// Passes no version, so no If-Match header goes out, and this class does not look whether a
    /// file is already there.
    /// </summary>
    public Task<UpdateResult> Create(CreateRequest create, Uri uri, IProgress<float>? progress = null, CancellationToken token = default) =>
        PutRequest(create, uri, null, progress, token);

    public async Task<ReadResult> Read(Uri uri, IProgress<float>? progress = null, CancellationToken token = default)
    {
        var request = BuildRequest("GET", uri);
        await Service.SendRequest(request, progress, token);
        return new() { File = request.Data, Metadata = GenerateMetadata(uri, request) };
    }

    /// <summary>
    /// PutRequest takes a null identifier for a create and would write without a condition, so a
    /// missing one is refused before any request.
    /// </summary>
    public async Task<UpdateResult> Update(UpdateRequest update, Uri uri, IProgress<float>? progress = null, CancellationToken token = default) =>
        string.IsNullOrWhiteSpace(update.Identifier)
            ? throw new ArgumentNullException(nameof(update), "Identifier can't be null.")
            : await PutRequest(update, uri, update.Identifier, progress, token);

    public async Task Delete(Uri uri, string identifier, IProgress<float>? progress = null, CancellationToken token = default)
    {
        // A null identifier would leave out If-Match, and the delete would then hit whichever
        // version is there.
        if (string.IsNullOrWhiteSpace(identifier))
            throw new ArgumentNullException(nameof(identifier), "identifier can't be null.");
        await Service.SendRequest(BuildRequest("DELETE", uri, identifier), progress, token);
    }

    public async Task<MetadataResult> GetMetadata(Uri uri, IProgress<float>? progress = null, CancellationToken token = default)
    {
        // A HEAD answer carries the headers of a GET without the body, so the file is not
        // downloaded.
        var request = BuildRequest("HEAD", uri);
        await Service.SendRequest(request, progress, token);
        return new() { Metadata = GenerateMetadata(uri, request) };
    }

    async Task<UpdateResult> PutRequest(CreateRequest content, Uri uri, string? replacing, IProgress<float>? progress, CancellationToken token)
    {
        if (string.IsNullOrWhiteSpace(content.ContentType))
            throw new ArgumentException("ContentType cannot be null or empty!");
        CloudStorageUtility.AssertLowerCaseKeys(content.Metadata);
        CloudStorageUtility.AssertFitsHeaders(content.Metadata);
        var request = BuildRequest("PUT", uri, replacing);
        // The store compares this hash with the body it receives, and refuses an upload that was
        // damaged on the way.
        request.Headers[Header.ContentMD5] = MD5Utility.CalculateBase64EncodedMD5(content.File);
        foreach (var (key, value) in content.Metadata ?? [])
            request.Headers[Header.Metadata + key] = value;
        request.Headers[Header.BlobType] = "BlockBlob";
        await Service.SendRequest(request.SetBody(content.File, content.ContentType), progress, token);
        // AbsolutePath leaves out the query, so the signature stays out of the result. The sent
        // metadata is handed on because the answer to a PUT does not repeat it.
        return new() { PathToResource = uri.AbsolutePath, Metadata = GenerateMetadata(uri, request, content.Metadata) };
    }

    WebRequest BuildRequest(string method, Uri uri, string? ifMatch = null)
    {
        // OriginalString keeps the address character for character; escaping it anew could spoil
        // the signature.
        var request = new WebRequest(method, uri.OriginalString) { Timeout = timeout };
        if (ifMatch != null)
            request.Headers[Header.IfMatch] = ifMatch;
        return request;
    }

    /// <summary>What the answer's headers say of the file; one that is missing gives an empty value.</summary>
    static Dictionary<string, string> GenerateMetadata(Uri uri, WebRequest answered, Dictionary<string, string>? written = null)
    {
        var headers = answered.ResponseHeaders;
        // LocalPath is unescaped and has no query: "/box/a%20b.json?x=1" gives the name "a
        // b.json".
        var metadata = new Dictionary<string, string>
        {
            [MetadataField.FileName] = Path.GetFileName(uri.LocalPath),
            [MetadataField.Identifier] = headers.GetValueOrDefault(Header.ETag, ""),
            [MetadataField.ETag] = headers.GetValueOrDefault(Header.ETag, ""),
            [MetadataField.CreatedOn] = headers.GetValueOrDefault(Header.CreatedOn, ""),
            [MetadataField.LastModified] = headers.GetValueOrDefault(Header.LastModified, ""),
            [MetadataField.ContentMD5] = headers.GetValueOrDefault(Header.ContentMD5, ""),
            [MetadataField.ContentLength] = headers.GetValueOrDefault(Header.ContentLength, ""),
        };
        // Header names ignore case, so the keys are lower-cased: the prefix plus "Level" gives
        // "level". Such a key replaces a field of the same name set above.
        foreach (var (name, value) in headers)
            if (name.StartsWith(Header.Metadata, StringComparison.OrdinalIgnoreCase))
                metadata[name[Header.Metadata.Length..].ToLowerInvariant()] = value;
        // Add throws on a key that is already there, unlike the indexer above.
        foreach (var (key, value) in written ?? [])
            metadata.Add(key, value);
        return metadata;
    }
}
