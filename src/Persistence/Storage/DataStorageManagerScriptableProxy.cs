namespace Vexo.Persistence;

/// <summary>Stands for the data storage manager in settings that are made before there is one.</summary>
public sealed class DataStorageManagerScriptableProxy : IDataStorageManager, IDisposable
{
    IDataStorageManager? implementation;

    public event Action<string, IFullDataStorage>? onDataModelChanged;
    public event Action<string, IFullDataStorage>? onDataModelPersisted;
    public event Action<string, IFullDataStorage>? onWriteRefused;
    public event Action<string>? onFileReplaced;

    /// <summary>Filled by the container.</summary>
    public IDataStorageManager? Implementation
    {
        get => implementation;
        set
        {
            Dispose();
            implementation = value;
            if (implementation == null)
                return;
            implementation.onDataModelPersisted += OnDataModelPersisted;
            implementation.onWriteRefused += OnWriteRefused;
            implementation.onDataModelChanged += OnDataModelChanged;
            implementation.onFileReplaced += OnFileReplaced;
        }
    }

    public void SetEnabled(string id, bool enabled) => implementation?.SetEnabled(id, enabled);
    public void SetDirty(string id, bool dirty) => implementation?.SetDirty(id, dirty);
    public void PersistChanges() => implementation?.PersistChanges();
    public void TellFileReplaced(string id) => implementation?.TellFileReplaced(id);
    public IFullDataStorage? Get(string id) => implementation?.Get(id);
    public IFullDataStorage? GetRefused(string id) => implementation?.GetRefused(id);

    public void Dispose()
    {
        if (implementation == null)
            return;
        implementation.onDataModelPersisted -= OnDataModelPersisted;
        implementation.onWriteRefused -= OnWriteRefused;
        implementation.onDataModelChanged -= OnDataModelChanged;
        implementation.onFileReplaced -= OnFileReplaced;
    }

    void OnDataModelPersisted(string id, IFullDataStorage storage) => onDataModelPersisted?.Invoke(id, storage);
    void OnWriteRefused(string id, IFullDataStorage storage) => onWriteRefused?.Invoke(id, storage);
    void OnDataModelChanged(string id, IFullDataStorage storage) => onDataModelChanged?.Invoke(id, storage);
    void OnFileReplaced(string id) => onFileReplaced?.Invoke(id);
}
