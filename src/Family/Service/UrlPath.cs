namespace Zumlo.Family;

/// <summary>Builds addresses of the backend. Ids come from servers: none of them may lead to another route.</summary>
public static class UrlPath
{
    /// <summary>The base as it stands, and each further part as one segment, also an empty one.</summary>
    public static string Join(string baseAddress, params IEnumerable<string> segments) => string.Join('/', segments.Select(Escape).Prepend(baseAddress));

    /// <summary>What a log may hold of an address.</summary>
    public static string WithoutQuery(string? address) => address?.Split('?', '#')[0] ?? "";

    // No escape would help these two: an address is unescaped before its dots are resolved.
    static string Escape(string segment) => segment is "." or ".." ? throw new ArgumentException($"\"{segment}\" is no id.", nameof(segment)) : Uri.EscapeDataString(segment);
}
