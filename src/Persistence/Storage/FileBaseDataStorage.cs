namespace Vexo.Persistence;

/// <summary>A storage in memory with a file behind it, read and written whole.</summary>
public class FileBaseDataStorage(IObjectFileStorer ofs) : IFullDataStorage
{
    readonly Dictionary<string, object?> nonPersistedModelSets = [];
    DataPersistenceObjectModel model = new();

    public event FullDataStorageEvent? OnDataChanged;
    public FullDataStorageContentEvent? OnDataSaved;
    public ConsistencyCheckCallback? OnCheckConsistency;

    public void Set(string key, object? value)
    {
        model.GetData()[key] = value;
        nonPersistedModelSets[key] = value;
        NotifyModelChanged();
    }

    public object? Get(string key) => model.GetData()[key];

    public T? Get<T>(string key)
    {
        var value = Get(key);
        try
        {
            return Cast<T>(value);
        }
        catch (InvalidCastException)
        {
            Log.Error($"Failed casting data fetching: key:{key} TargetType:{typeof(T)} FoundType:{value?.GetType()}");
            Log.Error("Force reload attempting to recover...");
            return Reload<T>(key, 1);
        }
    }

    public void Save()
    {
        OnCheckConsistency?.Invoke(model, "Pre Save");
        ofs.SaveObject(model, OnDataSaved == null ? null : content => OnDataSaved(this, content));
        nonPersistedModelSets.Clear();
    }

    public void Load()
    {
        model = Read();
        OnCheckConsistency?.Invoke(model, "Post Load");
    }

    /// <summary>A bare text has no type of its own in a file, so each is stored in a record.</summary>
    public void SetString(string key, string? value) => Set(key, new StringWrapper(value));

    public string? GetString(string key, string? defaultValue)
    {
        try
        {
            return HasKey(key) && Get<StringWrapper>(key) is { } text ? text.wrapped : defaultValue;
        }
        catch (InvalidCastException)
        {
            return defaultValue; // told in the log
        }
    }

    public bool HasKey(string key) => model.GetData().ContainsKey(key);

    public void DeleteKey(string key)
    {
        model.GetData().Remove(key);
        nonPersistedModelSets.Remove(key);
        NotifyModelChanged();
    }

    public void DeleteAll()
    {
        model.GetData().Clear();
        nonPersistedModelSets.Clear();
        NotifyModelChanged();
    }

    public List<string> GetAllKeys() => [.. model.GetData().Keys];

    public void LeaveNoTrace()
    {
        ofs.LeaveNoTrace();
        NotifyModelChanged();
    }

    public void NotifyModelChanged() => OnDataChanged?.Invoke(this);

    public override string ToString() => $"FileBaseDataStorage: {ofs}";

    // Stored nothing also reads as 0 or false.
    static T? Cast<T>(object? value) => value == null ? default : (T)value;

    DataPersistenceObjectModel Read() =>
        ofs.LoadObject<DataPersistenceObjectModel>(static loaded => (loaded ?? throw new InvalidDataException("BugFix: null model")).GetData())!;

    // A value of a wrong type in memory may still be right in the file. What was set since the last save stays.
    T? Reload<T>(string key, int remainingRetries)
    {
        var fresh = Read().GetData();
        try
        {
            var value = Cast<T>(fresh[key]);
            var live = model.GetData();
            foreach (var (name, stored) in fresh)
                if (live.ContainsKey(name))
                    live[name] = nonPersistedModelSets.GetValueOrDefault(name, stored);
            return value;
        }
        catch (InvalidCastException e) when (remainingRetries > 0)
        {
            Log.Error($"RemainingRetries: {remainingRetries}");
            Log.Error(e.Message);
            return Reload<T>(key, remainingRetries - 1);
        }
    }

    public abstract class Wrapper<T>
    {
        public T? wrapped;
    }

    public sealed class StringWrapper : Wrapper<string>
    {
        public StringWrapper() { }
        public StringWrapper(string? text) => wrapped = text;
    }
}

/// <summary>A file's storage that is known by an id: the data storage manager finds it by that.</summary>
public sealed class FileBaseStorageWithId(IObjectFileStorer ofs, string id) : FileBaseDataStorage(ofs)
{
    public override string ToString() => id;
}
