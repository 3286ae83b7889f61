namespace Zumlo.CloudStorage.Models;

public abstract class CloudStorageExceptionBase(string message, Exception? inner = null) : Exception(message, inner)
{
    /// <summary>The request that failed, where one did.</summary>
    public WebRequestException? WebRequestException => InnerException as WebRequestException;
}

/// <summary>The server answered with an error status.</summary>
public sealed class CloudStorageBackendException(int statusCode, string message, Exception? inner = null) : CloudStorageExceptionBase(message, inner)
{
    public int StatusCode { get; } = statusCode;
}

/// <summary>No answer came.</summary>
public sealed class CloudStorageNetworkException(string message, Exception? inner = null) : CloudStorageExceptionBase(message, inner)
{
    public bool IsTimeoutError => Message == Utilities.Constants.Error.RequestTimeout;
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class CloudStorageConflictException(string message) : CloudStorageExceptionBase(message);
