using Newtonsoft.Json;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.Utilities;

namespace Zumlo.CloudStorage.FrontEndProxy;

/// <summary>
/// The proxy route: the storage server handles the files itself, and the sum of a file's content names its version.
/// A subclass adds the header that says who is asking.
/// </summary>
public abstract class CloudStorageFrontEndProxyServiceBase(string uri, int seconds) : Service(uri, seconds), ICloudStorageService
{
    protected override string StorageVersion => "v1/storage";

    /// <summary>The server knows no creating: a new file replaces itself.</summary>
    public Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        Update(new() { Identifier = MD5Utility.CalculateBase64EncodedMD5(create.File), File = create.File, Metadata = create.Metadata }, resourcePath, progress, token);

    public async Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        (await Ask<ReadResult>(BuildRequest(resourcePath, "GET", timeout), progress, token)).PatchMD5HashIdentifier();

    public async Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default)
    {
        CloudStorageUtility.AssertLowerCaseKeys(update.Metadata);
        var body = JsonConvert.SerializeObject(new { update.File, update.Metadata, Md5HashOfFileToReplace = update.Identifier, update.Identifier });
        return (await Ask<UpdateResult>(BuildRequest(resourcePath, "POST", timeout).SetJson(body), progress, token)).PatchMD5HashIdentifier();
    }

    public Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default)
    {
        var body = JsonConvert.SerializeObject(new DeleteRequest { Md5HashOfFileToDelete = identifier });
        return SendRequest(BuildRequest(resourcePath, "DELETE", timeout).SetJson(body), null, token);
    }

    public async Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        (await Ask<MetadataResult>(BuildRequest($"meta/{resourcePath}", "GET", timeout), progress, token)).PatchMD5HashIdentifier();

    public async Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default)
    {
        var list = await Ask<MetadataListResult>(BuildRequest("", "GET", timeout), progress, token);
        foreach (var file in list.Inventory.Values)
            file.PatchMD5HashIdentifier();
        return list;
    }
}

/// <summary>Asks with one fixed token.</summary>
public sealed class CloudStorageFrontEndProxyWithAuthTokenService(string token, string uri) : CloudStorageFrontEndProxyServiceBase(uri, Patience)
{
    public string Token { get; } = token;

    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders() => [new("authorization", $"bearer {Token}")];
}

public static class MetadataHolderExtensions
{
    public static T PatchMD5HashIdentifier<T>(this T holder) where T : IMetadataHolder
    {
        holder.Metadata[Constants.MetadataField.Identifier] = holder.GetMD5Hash();
        return holder;
    }
}
