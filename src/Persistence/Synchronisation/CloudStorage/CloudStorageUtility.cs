using System.Globalization;
using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage.Utilities;

/// <summary>What the cloud storage takes, and how times travel in its metadata.</summary>
public static class CloudStorageUtility
{
    public const int uriMaxLenght = 896, maxRequestBodySize = 32_000_000;

    /// <summary>The largest file in Base64, which makes four letters of three bytes, and room for what is told of it.</summary>
    public const int MostAnswered = maxRequestBodySize / 3 * 4 + (1 << 20);

    public static string SerializeDateTime(DateTime date) => date.ToString("o", CultureInfo.InvariantCulture);

    /// <summary>Reads the form above, the general form of the invariant culture and that of HTTP headers.</summary>
    public static DateTime DeserializeDateTime(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);

    public static void AssertUriLength(string resourcePath)
    {
        if (resourcePath.Length > uriMaxLenght)
            throw new CloudStorageBackendException(414, $"Resource path {resourcePath} is too long");
    }

    public static void AssertRequestBodySize(byte[] bytes)
    {
        if (bytes.Length > maxRequestBodySize)
            throw new CloudStorageBackendException(413, "The request body is too large and exceeds the maximum permissible limit");
    }

    /// <summary>Keys come back in lower case, so no other is written.</summary>
    public static void AssertLowerCaseKeys(Dictionary<string, string>? metadata)
    {
        if (metadata?.Keys.FirstOrDefault(static key => key.Any(char.IsUpper)) is { } wrong)
            throw new InvalidOperationException($"Metadata KeyValuePair Key: \"{wrong}\" contains uppercase letters! Metadata keys MUST be lowercase.");
    }

    /// <summary>For what travels in headers. No server would ever see such a request, and it would look like a lost connection.</summary>
    public static void AssertFitsHeaders(Dictionary<string, string>? metadata)
    {
        foreach (var (key, value) in metadata ?? [])
            if ((key + value).AsSpan().ContainsAnyExceptInRange(' ', '~'))
                throw new ArgumentException($"Metadata \"{key}\" holds a letter that no header can carry.", nameof(metadata));
    }

    public static CloudStorageBackendException ParseBackendException(WebRequestException failure) => new(failure.ResponseCode, failure.Message, failure);
}
