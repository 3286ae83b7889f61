namespace Vexo.Backend;

/// <summary>Any failure of the user backend.</summary>
public abstract class BackendExceptionBase(string message, Exception? innerException = null) : Exception(message, innerException);

/// <summary>The backend answered, but not with success.</summary>
public sealed class BackendException(HttpStatusCode statusCode, string message, Exception? innerException = null) : BackendExceptionBase(message, innerException)
{
    public HttpStatusCode StatusCode { get; set; } = statusCode;
}

/// <summary>No usable answer came: the device counts as offline.</summary>
public sealed class BackendNetworkException(string message, Exception? innerException = null) : BackendExceptionBase(message, innerException);
