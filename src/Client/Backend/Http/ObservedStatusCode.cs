namespace Vexo.Net;

/// <summary>The status of the answer to an observed request, named or not.</summary>
public enum HttpStatusCode
{
    Continue = 100, SwitchingProtocols = 101, OK = 200, Created = 201, Accepted = 202, NonAuthoritativeInformation = 203, NoContent = 204,
    ResetContent = 205, PartialContent = 206, MultipleChoices = 300, Ambiguous = MultipleChoices, MovedPermanently = 301,
    Moved = MovedPermanently, Found = 302, Redirect = Found, SeeOther = 303, RedirectMethod = SeeOther, NotModified = 304, UseProxy = 305,
    Unused = 306, TemporaryRedirect = 307, RedirectKeepVerb = TemporaryRedirect, BadRequest = 400, Unauthorized = 401,
    PaymentRequired = 402, Forbidden = 403, NotFound = 404, MethodNotAllowed = 405, NotAcceptable = 406, ProxyAuthenticationRequired = 407,
    RequestTimeout = 408, Conflict = 409, Gone = 410, LengthRequired = 411, PreconditionFailed = 412, RequestEntityTooLarge = 413,
    RequestUriTooLong = 414, UnsupportedMediaType = 415, RequestedRangeNotSatisfiable = 416, ExpectationFailed = 417,
    UnprocessableEntity = 422, InternalServerError = 500, NotImplemented = 501, BadGateway = 502, ServiceUnavailable = 503,
    GatewayTimeout = 504, HttpVersionNotSupported = 505,
}
