namespace Quillfen.Engine;

/// <summary>Sets several headers of a request at once.</summary>
public static class WebRequestExtension
{
    public static void AddExtraHeaders(this WebRequest request, IEnumerable<KeyValuePair<string, string>> headers)
    {
        foreach (var (name, value) in headers)
            request.Headers[name] = value;
    }

    public static void TryAddExtraHeaders(this WebRequest request, IEnumerable<KeyValuePair<string, string>>? headers) => request.AddExtraHeaders(headers ?? []);
}
