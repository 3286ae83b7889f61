using System.Globalization;
using Autofac;

namespace Zumlo.Family;

/// <summary>The family's texts in one language.</summary>
public sealed class StringTable(Dictionary<string, string> entries)
{
    /// <summary>Null for a key that the table lacks.</summary>
    public string? Format(string key, params object?[]? arguments) =>
        entries.TryGetValue(key, out var text) && arguments is { Length: > 0 } ? string.Format(CultureInfo.InvariantCulture, text, arguments) : text;
}

/// <summary>The language of the family's screens, and their tables: a file each, with a row for a key and a column for a locale.</summary>
public sealed class LocalizationSettings(Resources resources)
{
    public const string FamilyTable = "ZumloFamily";

    const string DefaultLocale = "en";

    readonly Dictionary<string, string[][]> files = [];
    readonly Dictionary<(string Name, string Locale), StringTable> tables = [];

    public event Action? SelectedLocaleChanged;

    public static LocalizationSettings Instance => World.Current.Scope.Resolve<LocalizationSettings>();

    public IReadOnlyList<string> AvailableLocales => Rows(FamilyTable)[0][1..];

    /// <summary>A code such as "fr" or "pt-BR"; at first the one nearest to the device's language.</summary>
    public string SelectedLocale
    {
        get => field ??= new ZumloFamilySystemLocaleSelector().GetStartupLocale(AvailableLocales) ?? DefaultLocale;
        set
        {
            field = AvailableLocales.Contains(value) ? value : throw new ArgumentException($"There are no texts in \"{value}\".", nameof(value));
            SelectedLocaleChanged?.Invoke();
        }
    }

    public StringTable GetTable(string name)
    {
        if (tables.TryGetValue((name, SelectedLocale), out var table))
            return table;
        var rows = Rows(name);
        var column = Array.IndexOf(rows[0], SelectedLocale);
        return tables[(name, SelectedLocale)] = new(rows[1..].ToDictionary(static row => row[0], row => row[column].Replace("\\n", "\n", StringComparison.Ordinal)));
    }

    string[][] Rows(string name) => files.TryGetValue(name, out var rows) ? rows : files[name] =
    [
        .. from line in File.ReadLines(Path.Combine(resources.ContentFolder!, "text", "family", name + ".tsv"))
           where line != "" && !line.StartsWith('#')
           select line.Split('\t'),
    ];
}

public static class LocalizationUtility
{
    public static string GetApplicationLanguageCode() => LocalizationSettings.Instance.SelectedLocale;
}
