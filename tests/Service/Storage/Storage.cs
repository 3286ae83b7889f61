/*
 * Offers two ways to the same blobs: "/v1/storage" carries file contents inside JSON, while
 * "/v2/storage" hands out a signed address at which the client reaches the blob itself. Every
 * route goes through AsCaller, which turns the bearer token into an owner id, and Blob puts that
 * id in front of the path. The store process starts on first use and serves the whole run. Reset
 * gives each test a new container within it, and must run before anything touches a blob. Read and
 * Write let a test act on the blobs without a request to this service.
 */
using System.Globalization;
using System.Web;
using Azure;
using Azure.Storage.Blobs;
using Azure.Storage.Blobs.Models;
using Azure.Storage.Sas;
using Microsoft.AspNetCore.Mvc;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>The storage server: both of its routes, in front of one real blob store in which every caller has a folder.</summary>
public sealed class Storage : Routes, IDisposable
{
    public const string Proxy = "/v1/storage", SignedAccess = "/v2/storage";

    /// <summary>
    /// JSON carries the bytes as base64. The hash is the base64 MD5 that Describe reports as
    /// "md5hash", and it counts only if the file already exists.
    /// </summary>
    sealed record ProxyWrite(byte[] File, Dictionary<string, string>? Metadata, string Md5HashOfFileToReplace);
    sealed record ProxyDelete(string Md5HashOfFileToDelete);

    readonly Lazy<BlobStore> store = new(static () => new());
    Lazy<BlobContainerClient> container = null!;

    /// <summary>Whether signed addresses lead through <see cref="BlobRelay"/>, where troubles can meet them, or straight to the store.</summary>
    public bool IsRelayed { get; set; }

    public override IEnumerable<(string, string)> Addresses =>
        [("cloud storage", Service.Address), ("token for Mia's files", Service.School.ProfileTokenFor("mia"))];

    internal Uri StoreAddress => store.Value.Client.Uri;

    /// <summary>Starts the store now. Else the first request does, and on a new machine that can outlast its time limit.</summary>
    public Storage Open()
    {
        // Creating the container needs the store's client, so this one read brings up both.
        _ = container.Value;
        return this;
    }

    /// <summary>What the store holds, asked past the routes and their troubles. Null: no such file.</summary>
    public byte[]? Read(string owner, string path)
    {
        try
        {
            return Blob(owner, path).DownloadContent().Value.Content.ToArray();
        }
        catch (RequestFailedException e) when (e.Status == 404)
        {
            return null;
        }
    }

    /// <summary>Puts a file there as another device would, whatever was there.</summary>
    public void Write(string owner, string path, byte[] file, Dictionary<string, string> metadata) =>
        Blob(owner, path).Upload(new BinaryData(file), new BlobUploadOptions { Metadata = metadata });

    public override void Reset()
    {
        IsRelayed = false;
        // A new random name makes the storage empty without deleting anything, and older
        // containers stay until the store ends. Nothing is created before the first use, so tests
        // without storage do not start the process.
        container = new(() => store.Value.Client.CreateBlobContainer(Guid.NewGuid().ToString()));
    }

    public override void Map(WebApplication app)
    {
        // Without a path each of the four methods returns the inventory. With one, the method
        // decides what the signed address permits.
        app.MapMethods(SignedAccess + "/{**path}", ["GET", "POST", "PUT", "DELETE"], (HttpContext http, string? path) =>
            AsCaller(http, owner => path == null ? Inventory(owner) : Sign(Blob(owner, path), http.Request.Method)));
        // The literal "meta" outranks the catch-all of the next route, whatever the order in which
        // they are mapped.
        app.MapGet(Proxy + "/meta/{**path}", (HttpContext http, string path) =>
            AsCaller(http, owner => Results.Json(Describe(Blob(owner, path).GetProperties()))));
        app.MapGet(Proxy + "/{**path}", (HttpContext http, string? path) =>
            AsCaller(http, owner => path == null ? Inventory(owner) : Download(Blob(owner, path))));
        app.MapPost(Proxy + "/{**path}", (HttpContext http, string path, ProxyWrite write) =>
            AsCaller(http, owner => Upload(Blob(owner, path), path, write)));
        // The attribute is needed because minimal APIs do not infer a body for DELETE.
        app.MapDelete(Proxy + "/{**path}", (HttpContext http, string path, [FromBody] ProxyDelete delete) =>
            AsCaller(http, owner => Delete(Blob(owner, path), delete)));
    }

    public void Dispose()
    {
        // Reading Value unchecked would start a store just to kill it.
        if (store.IsValueCreated)
            store.Value.Dispose();
    }

    BlobClient Blob(string owner, string path) => container.Value.GetBlobClient($"{owner}/{path}");

    async Task<IResult> AsCaller(HttpContext http, Func<string, IResult> answer)
    {
        try
        {
            // The answer runs inside the try and makes its store calls before it returns. So a
            // missing blob, or a refused condition, reaches the client with the store's own status
            // and error code.
            return await Service.CallerOf(http) is { } owner ? answer(owner) : Results.Unauthorized();
        }
        catch (RequestFailedException e)
        {
            return Results.Text(e.ErrorCode, statusCode: e.Status);
        }
    }

    IResult Sign(BlobClient blob, string method)
    {
        // One permission for each method. Create allows only a new blob, while Write also allows
        // replacing one.
        var permission = method switch
        {
            "GET" => BlobSasPermissions.Read,
            "POST" => BlobSasPermissions.Create,
            "PUT" => BlobSasPermissions.Write,
            _ => BlobSasPermissions.Delete,
        };
        // Signing is computed locally with the account key and asks the store nothing, so a blob
        // that does not exist gets an address too. It holds for ten minutes.
        var signed = blob.GenerateSasUri(permission, DateTimeOffset.UtcNow.AddMinutes(10));
        var signature = HttpUtility.ParseQueryString(signed.Query)["sig"]!;
        Service.Secrets.Add(signature);
        // A signature is base64 and may contain "+", "/" or "=", which an address shows escaped.
        // Both forms are recorded, so that SecretsIn recognises either.
        Service.Secrets.Add(Uri.EscapeDataString(signature));
        return Results.Json(new { token = IsRelayed ? Service.Address + BlobRelay.Path + signed.PathAndQuery : signed.AbsoluteUri });
    }

    IResult Inventory(string owner) => Results.Json(new
    {
        inventory = container.Value.GetBlobs(BlobTraits.Metadata, BlobStates.None, $"{owner}/", default).ToDictionary(
            blob => blob.Name[(owner.Length + 1)..],
            static blob => Describe(blob.Metadata, blob.Properties.ContentHash, blob.Properties.LastModified!.Value)),
    });

    static IResult Download(BlobClient blob)
    {
        var file = blob.DownloadContent().Value;
        return Results.Json(new { file = file.Content.ToArray(), metadata = Describe(file.Details.Metadata, file.Details.ContentHash, file.Details.LastModified) });
    }

    static IResult Upload(BlobClient blob, string path, ProxyWrite write)
    {
        // An existing file is replaced only if the caller names its current hash. For a new one,
        // the condition makes the store refuse if another writer has created it since the check.
        var conditions = blob.Exists() ? OnlyVersion(blob, write.Md5HashOfFileToReplace) : new() { IfNoneMatch = ETag.All };
        blob.Upload(new BinaryData(write.File), new BlobUploadOptions { Metadata = write.Metadata, Conditions = conditions });
        return Results.Json(new { pathToResource = path, metadata = Describe(blob.GetProperties()) });
    }

    static IResult Delete(BlobClient blob, ProxyDelete delete)
    {
        blob.Delete(conditions: OnlyVersion(blob, delete.Md5HashOfFileToDelete));
        return Results.NoContent();
    }

    static BlobRequestConditions OnlyVersion(BlobClient blob, string sum)
    {
        var stored = blob.GetProperties().Value;
        // The hash proves that the caller knows the stored version, and the ETag pins that
        // version: if it changes before the write or delete, the store refuses. A wrong hash
        // throws 412, which AsCaller turns into the answer.
        return Convert.ToBase64String(stored.ContentHash) == sum ? new() { IfMatch = stored.ETag } : throw new RequestFailedException(412, "Another version is stored.");
    }

    static Dictionary<string, string> Describe(BlobProperties blob) => Describe(blob.Metadata, blob.ContentHash, blob.LastModified);

    /// <summary>
    /// Works on a copy of the file's own metadata. The indexers overwrite, so if that already has
    /// "md5hash" or "last-modified", the store's values win and no duplicate key is thrown.
    /// </summary>
    static Dictionary<string, string> Describe(IDictionary<string, string> own, byte[] sum, DateTimeOffset changed) => new(own)
    {
        ["md5hash"] = Convert.ToBase64String(sum),
        ["last-modified"] = changed.ToString("o", CultureInfo.InvariantCulture),
    };
}
