using System.Collections.Specialized;
using System.Diagnostics.CodeAnalysis;
using System.Text;
using Framework = System.Web.HttpUtility;

namespace Quillfen.Net.Http;

/// <summary>Queries and their encoding as forms write it: a space is "+", and escapes are in lower case.</summary>
public static class HttpUtility
{
    public static HttpValueCollection ParseQueryString(string query, bool urlencoded = true)
    {
        ArgumentNullException.ThrowIfNull(query);
        var pairs = new HttpValueCollection();
        var text = query.StartsWith('?') ? query[1..] : query;
        foreach (var segment in text.Length == 0 ? [] : text.Split('&'))
        {
            var pieces = segment.Split('=', 2);
            pairs.Add(pieces.Length == 2 ? Decode(pieces[0]) : null, Decode(pieces[^1]));
        }
        return pairs;

        string Decode(string piece) => urlencoded ? UrlDecode(piece, Encoding.UTF8) : piece;
    }

    [return: NotNullIfNotNull(nameof(value))]
    public static string? UrlDecode(string? value, Encoding encoding) => Utf16StringValidator.ValidateString(Framework.UrlDecode(value, encoding));

    [return: NotNullIfNotNull(nameof(str))]
    public static string? UrlEncode(string? str, Encoding? e = null) => Framework.UrlEncode(str, e ?? Encoding.UTF8);

    [return: NotNullIfNotNull(nameof(str))]
    public static byte[]? UrlEncodeToBytes(string? str, Encoding e) => Framework.UrlEncodeToBytes(str, e);
}

/// <summary>
/// The pairs of a query in their order. A name can be absent, and can have several values.
/// Nothing in the game uses this class. What <see cref="HttpUtility"/> does with it is unused, too.
/// </summary>
public sealed class HttpValueCollection : NameValueCollection
{
    public override string ToString() => ToString(urlencoded: true);

    /// <summary>The query, without its "?".</summary>
    public string ToString(bool urlencoded)
    {
        return string.Join('&',
            from i in Enumerable.Range(0, Count)
            let prefix = GetKey(i) is { } name ? $"{Encode(name)}=" : ""
            from value in GetValues(i) ?? [""]
            select prefix + Encode(value));

        string Encode(string piece) => urlencoded ? HttpUtility.UrlEncode(piece) : piece;
    }
}

/// <summary>Mends text in which half of a surrogate pair stands alone. Nothing in the game uses this class. What <see cref="HttpUtility"/> does with it is unused, too.</summary>
public static class Utf16StringValidator
{
    public static bool skipUtf16Validation;

    [return: NotNullIfNotNull(nameof(input))]
    public static string? ValidateString(string? input) => ValidateString(input, skipUtf16Validation);

    // The encoding writes U+FFFD for each lone half.
    [return: NotNullIfNotNull(nameof(input))]
    public static string? ValidateString(string? input, bool skipUtf16Validation) =>
        skipUtf16Validation || input == null || !input.Any(char.IsSurrogate) ? input : Encoding.UTF8.GetString(Encoding.UTF8.GetBytes(input));
}

public static class HttpStatusCodeExtensions
{
    public static bool IsSuccessStatusCode(this HttpStatusCode statusCode) => (int)statusCode is >= 200 and <= 299;
}
