namespace Vexo.Persistence;

/// <summary>Texts under text keys: the least that a service needs to remember something.</summary>
public interface IDataStorage
{
    void SetString(string key, string? value);
    string? GetString(string key, string? defaultValue);
    bool HasKey(string key);
    void DeleteKey(string key);
    void DeleteAll();
    List<string> GetAllKeys();

    /// <summary>After a secret was deleted: the next write leaves no earlier version of the storage on the disk.</summary>
    void LeaveNoTrace() { }
}

/// <summary>Whole records under text keys. It changes in memory and is written when its manager says so.</summary>
public interface IFullDataStorage : IDataStorage
{
    event FullDataStorageEvent? OnDataChanged;

    void Set(string key, object? value);

    /// <summary>The value under a key; a missing key is a <see cref="KeyNotFoundException"/>.</summary>
    object? Get(string key);

    /// <summary>The value under a key as a T; any other type is an <see cref="InvalidCastException"/>.</summary>
    T? Get<T>(string key);

    void Save();
    void Load();
}

public delegate void FullDataStorageEvent(IFullDataStorage source);

/// <summary>Tells exactly what was written.</summary>
public delegate void FullDataStorageContentEvent(IFullDataStorage source, object content);

/// <summary>Looks at a storage's content "Post Load" or "Pre Save".</summary>
public delegate void ConsistencyCheckCallback(object source, string where);
