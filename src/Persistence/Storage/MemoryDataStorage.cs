namespace Vexo.Persistence;

/// <summary>A storage that forgets everything with the program. Nothing in the game uses this class.</summary>
public sealed class MemoryDataStorage : IFullDataStorage, IDisposable
{
    readonly Dictionary<string, object?> memory = [];

    // There is nothing to write, so no change is told.
    event FullDataStorageEvent? IFullDataStorage.OnDataChanged { add { } remove { } }

    public void Set(string key, object? value) => memory[key] = value;
    public object? Get(string key) => memory[key];
    public T? Get<T>(string key) => memory[key] is { } value ? (T)value : default;
    public void SetString(string key, string? value) => Set(key, new FileBaseDataStorage.StringWrapper(value));

    public string? GetString(string key, string? defaultValue) => memory.GetValueOrDefault(key) switch
    {
        null => defaultValue,
        FileBaseDataStorage.StringWrapper text => text.wrapped ?? defaultValue,
        var other => other.ToString(),
    };

    public bool HasKey(string key) => memory.ContainsKey(key);
    public void DeleteKey(string key) => memory.Remove(key);
    public void DeleteAll() => memory.Clear();
    public List<string> GetAllKeys() => [.. memory.Keys];
    public void Save() { }
    public void Load() { }
    public void Dispose() => memory.Clear();
}
