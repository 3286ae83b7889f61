namespace Quillfen.Tallyvale.Localization;

/// <summary>Reads the texts of one language: lines of key=text, with comments between them.</summary>
public static class TranslationParser
{
    public static Dictionary<string, string> parse(string text)
    {
        var dictionary = new Dictionary<string, string>();
        foreach (var line in text.Split(['\n', '\r']))
        {
            if (string.IsNullOrWhiteSpace(line) || line.StartsWith('#') || line.StartsWith("//", StringComparison.Ordinal))
                continue;
            var equals = line.IndexOf('=');
            if (equals < 0)
                Log.Error($"Failed to parse <{line}>");
            else if (!dictionary.TryAdd(line[..equals], line[(equals + 1)..].Replace("\\n", "\n")))
                Log.Error($"Key already in dictionnary : {line[..equals]}");
        }
        return dictionary;
    }
}
