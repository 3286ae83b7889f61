using Vexo.Backend.OAuth;
using Vexo.Net;

namespace Zumlo.Family;

/// <summary>What a failed request means.</summary>
static class Failures
{
    /// <summary>The server has said no, so trying again will not help.</summary>
    public static bool IsRefusal(this Exception failure) =>
        failure is WebRequestErrorException { StatusCode: HttpStatusCode.BadRequest or HttpStatusCode.Unauthorized } || failure.IsRefusedRenewal();

    /// <summary>The login is lost. Nothing else shows that: a backend may also refuse a good token.</summary>
    public static bool IsRefusedRenewal(this Exception failure) => failure is OAuthException { IsRefusal: true } or LoginException;

    public static bool IsUnauthorized(this Exception failure) => failure is WebRequestErrorException { StatusCode: HttpStatusCode.Unauthorized };

    /// <summary>No server has answered.</summary>
    public static bool IsUnanswered(this Exception failure) =>
        failure is WebRequestException { Result: WebResult.ConnectionError } or WebRequestErrorException { WebRequest.Result: WebResult.ConnectionError };

    public static bool IsNotFound(this Exception? failure) => failure != null && (failure is WebRequestException { ResponseCode: 404 } || failure.InnerException.IsNotFound());

    /// <summary>For the log: without the answer's text, which may quote the request and its secrets.</summary>
    public static string Summary(this Exception failure) => failure switch
    {
        WebRequestErrorException observed => observed.RawErrorMessage,
        WebRequestException awaited => awaited.Error,
        _ => failure.Message,
    };
}
