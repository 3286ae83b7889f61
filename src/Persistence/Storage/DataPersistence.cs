namespace Vexo.Persistence;

/// <summary>A storage of texts in the program's preferences, every key behind a prefix of its own.</summary>
public class DataPersistence : IDataStorage
{
    const string m_KeyPrefixRepo = "KEYS_DATA";

    readonly List<string> m_LKeys = [];
    readonly string m_Prefix;
    readonly Preferences preferences = World.Current.Preferences;

    public DataPersistence(string prefix)
    {
        m_Prefix = prefix;
        LoadKeys();
    }

    private protected DataPersistence() => m_Prefix = ""; // and no memory of keys from earlier runs

    public void SetString(string key, string? value)
    {
        preferences.Set(Prefix(key), value ?? "");
        if (m_LKeys.Contains(key))
            return;
        m_LKeys.Add(key);
        SaveKeys();
    }

    public string? GetString(string key, string? defaultValue) => preferences.Get(Prefix(key)) ?? defaultValue;

    public bool HasKey(string key) => preferences.Has(Prefix(key));

    public void DeleteKey(string key)
    {
        if (!HasKey(key))
            return;
        preferences.Delete(Prefix(key));
        m_LKeys.Remove(key);
        SaveKeys();
    }

    /// <summary>Empties all preferences of the program, not only those behind this prefix.</summary>
    public void DeleteAll()
    {
        preferences.DeleteAll();
        m_LKeys.Clear();
        SaveKeys();
    }

    public List<string> GetAllKeys() => [.. m_LKeys];

    public void LeaveNoTrace() => preferences.LeaveNoTrace();

    public string Prefix(string key) => m_Prefix + key;

    public void SaveKeys() => preferences.Set(Prefix(m_KeyPrefixRepo), string.Join('+', m_LKeys));

    public void LoadKeys()
    {
        if (preferences.Get(Prefix(m_KeyPrefixRepo)) is not { } keys)
            return;
        m_LKeys.Clear();
        m_LKeys.AddRange(keys.Split('+'));
    }
}

/// <summary>Keys without a prefix, as the first releases wrote them. Nothing in the game uses this class.</summary>
[Obsolete("Keys of several owners get mixed up. Use DataPersistence with a prefix.")]
public sealed class DataPersistence2 : DataPersistence;
