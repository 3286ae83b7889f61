namespace Zumlo.Family;

/// <summary>Names a text. A listener gets it at once, and again in every new language.</summary>
public sealed class LocalizedString(string entry = "", string table = LocalizationSettings.FamilyTable)
{
    LocalizationSettings? settings;
    Action<string>? listeners;

    public event Action<string> StringChanged
    {
        add
        {
            if (listeners == null)
                (settings = LocalizationSettings.Instance).SelectedLocaleChanged += RefreshString;
            listeners += value;
            if (Text is { } text)
                value(text);
        }
        remove
        {
            listeners -= value;
            if (listeners == null)
                settings?.SelectedLocaleChanged -= RefreshString;
        }
    }

    public object?[] Arguments { get; set; } = [];

    string? Text => entry == "" ? null : settings?.GetTable(table).Format(entry, Arguments) ?? throw new KeyNotFoundException($"{table} has no text \"{entry}\".");

    public void RefreshString()
    {
        if (listeners != null && Text is { } text)
            listeners(text);
    }
}
