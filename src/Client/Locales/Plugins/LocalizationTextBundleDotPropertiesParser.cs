namespace Vexo.Glocalization.Plugin;

/// <summary>Reads texts from lines of the form key=value.</summary>
public sealed class LocalizationTextBundleDotPropertiesParser : ILocalizationBundleParser<string>
{
    public Type LocalizationType => typeof(string);
    public Type ExternalBundleType => typeof(string);
    public string ExternalBundleExtension => "txt";
    public string ExternalBundleFormat => "DotProperties";

    public ILocalizationBundle Parse(string bundlePath)
    {
        var resources = World.Current.Resources;
        var text = resources.HasText(bundlePath) ? resources.Text(bundlePath) : null;
        var bundle = new LocalizationTextBundle { Name = bundlePath };
        if (string.IsNullOrEmpty(text))
        {
            Log.Error($"No text found for resource: {bundlePath}");
            return bundle;
        }
        using var lines = new StringReader(CleanXlsmFileContent(text));
        while (lines.ReadLine() is { } line)
            if (!line.StartsWith('#') && !line.StartsWith("//", StringComparison.Ordinal) && !string.IsNullOrWhiteSpace(line))
                Read(line, bundle);
        return bundle;
    }

    public ILocalizationBundle<string>? ParseGeneric(string bundlePath) => null;

    static void Read(string line, LocalizationTextBundle bundle)
    {
        if (SplitLine(line) is not [var key, var value])
            Log.Info($"Failed to parse <{line}>");
        else if (bundle.ContainsKey(key))
            Log.Info($"Key already in dictionary : {key}");
        else
            bundle.AddText(key, value.Replace(@"\n", "\n", StringComparison.Ordinal));
    }

    static string[] SplitLine(string line) => line.Split('=', 2);

    // A spreadsheet that exports the whole file as one cell puts it in quotes and doubles those inside.
    static string CleanXlsmFileContent(string text)
    {
        if (text[0] == '"')
            text = text.LastIndexOf('"') is > 0 and var end ? text[1..end] : text[1..];
        return text.Replace("\"\"", "\"", StringComparison.Ordinal);
    }
}
