/*
 * Forwards requests under "/blobs" to the store that Storage owns, streaming bodies in both
 * directions. Storage.Sign gives out addresses that lead here while IsRelayed is set.
 */
namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Passes requests on to the blob store and its answers back, unchanged: so they too can be seen and meet with trouble.</summary>
public sealed class BlobRelay : Routes
{
    public const string Path = "/blobs";

    static readonly HttpClient wire = new(new SocketsHttpHandler { UseProxy = false });

    public override void Map(WebApplication app) => app.Map(Path + "/{**rest}", Relay);

    async Task Relay(HttpContext http)
    {
        // The leading slash left after the cut replaces the path of StoreAddress, so the account
        // name is not doubled: "/blobs/tallyvale/x" becomes "/tallyvale/x".
        var address = new Uri(Service.Get<Storage>().StoreAddress, http.Request.Path.ToUriComponent()[Path.Length..] + http.Request.QueryString);
        using var request = new HttpRequestMessage(new(http.Request.Method), address);
        if (http.Request.ContentLength != null)
            request.Content = new StreamContent(http.Request.Body);
        // Host would name this service, so the client sets its own. Content headers such as
        // Content-Type are refused by the request's collection and go to the content instead.
        foreach (var (name, value) in http.Request.Headers.Where(static header => header.Key != "Host"))
            if (!request.Headers.TryAddWithoutValidation(name, value.ToString()))
                request.Content?.Headers.TryAddWithoutValidation(name, value.ToString());

        using var answer = await wire.SendAsync(request, http.RequestAborted);
        http.Response.StatusCode = (int)answer.StatusCode;
        // The body is copied already decoded, so the store's transfer encoding would no longer
        // describe it.
        foreach (var (name, value) in answer.Headers.NonValidated.Concat(answer.Content.Headers.NonValidated).Where(static header => header.Key != "Transfer-Encoding"))
            http.Response.Headers[name] = value.ToString();
        await answer.Content.CopyToAsync(http.Response.Body, http.RequestAborted);
    }
}
