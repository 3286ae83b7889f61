namespace Vexo.Persistence;

/// <summary>Registers a storage for as long as the scope lives that binds this. Nothing in the game uses this class.</summary>
public sealed class DataStorageManagerAdderAndRemover(DataStorageManager dataStorageManager, IFullDataStorage dataStorage) : IInitializable, IDisposable
{
    public void Initialize()
    {
        if (!dataStorageManager.Contains(dataStorage))
            dataStorageManager.Add(dataStorage, dataStorage.ToString()!, initialize: true);
    }

    public void LateDispose() => dataStorageManager.Remove(dataStorage);

    void IDisposable.Dispose() => LateDispose();
}
