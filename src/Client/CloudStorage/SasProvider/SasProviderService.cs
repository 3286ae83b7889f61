/*
 * Asks the storage server for access to a file, with the HTTP method telling which kind is wanted.
 * The four access methods differ only in that verb and meet in BuildAccessRequest; BuildRequest of
 * the base class makes the address and adds the headers, and Ask sends the request and reads the
 * answer. Subclasses extend GetHeaders to identify the user.
 */
using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage.SasProvider;

/// <summary>Gets signed addresses, each of which allows one kind of access to one file.</summary>
public interface ISasProviderService
{
    Task<SasResult> RequestReadAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);
    Task<SasResult> RequestCreateAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);
    Task<SasResult> RequestWriteAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);
    Task<SasResult> RequestDeleteAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default);
    Task<MetadataListResult> ListAll(IProgress<float>? progress = null, CancellationToken token = default);
}

/// <summary>Asks the storage server for signed addresses. A subclass adds the header that says who is asking.</summary>
public abstract class SasProviderService(string uri, int seconds) : Service(uri, seconds), ISasProviderService
{
    /// <summary>
    /// Drawn once for each instance, so its requests share one id and another instance has a
    /// different one.
    /// </summary>
    readonly string clientId = Guid.NewGuid().ToString();

    protected override string StorageVersion => "v2/storage";

    public Task<SasResult> RequestReadAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        BuildAccessRequest("GET", resourcePath, progress, token);

    public Task<SasResult> RequestCreateAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        BuildAccessRequest("POST", resourcePath, progress, token);

    public Task<SasResult> RequestWriteAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        BuildAccessRequest("PUT", resourcePath, progress, token);

    public Task<SasResult> RequestDeleteAccess(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        BuildAccessRequest("DELETE", resourcePath, progress, token);

    /// <summary>
    /// The empty endpoint makes the address end in "v2/storage/", which asks for the list in place
    /// of one file.
    /// </summary>
    public Task<MetadataListResult> ListAll(IProgress<float>? progress = null, CancellationToken token = default) =>
        Ask<MetadataListResult>(BuildRequest("", "GET", timeout), progress, token);

    /// <summary>
    /// An override has to include these headers, or its requests go out without the client id.
    /// </summary>
    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders() => [new("X-ClientId", clientId)];

    /// <summary>
    /// A path "a/b.json" is asked for at "v2/storage/a/b.json". BuildRequest throws on a path with
    /// a "." or ".." step before anything is sent.
    /// </summary>
    Task<SasResult> BuildAccessRequest(string method, string resourcePath, IProgress<float>? progress, CancellationToken token) =>
        Ask<SasResult>(BuildRequest(resourcePath, method, timeout), progress, token);
}

/// <summary>Asks with one fixed token.</summary>
public sealed class SasProviderWithAuthTokenService(string token, string uri, int seconds) : SasProviderService(uri, seconds)
{
    /// <summary>
    /// The token is fixed at construction, so a renewed one needs a new instance.
    /// </summary>
    protected override IEnumerable<KeyValuePair<string, string>> GetHeaders() => [.. base.GetHeaders(), new("Authorization", $"bearer {token}")];
}
