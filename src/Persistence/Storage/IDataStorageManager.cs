namespace Vexo.Persistence;

/// <summary>Writes the registered storages when the game is left, and tells of every change and every write.</summary>
public interface IDataStorageManager
{
    event Action<string, IFullDataStorage>? onDataModelChanged;
    event Action<string, IFullDataStorage>? onDataModelPersisted;

    /// <summary>The disk is full or does not answer. Elsewhere there may be room.</summary>
    event Action<string, IFullDataStorage>? onWriteRefused;

    /// <summary>The file of this id was replaced or deleted past its storage. Whoever remembers what it held must read it again.</summary>
    event Action<string>? onFileReplaced;

    void TellFileReplaced(string id);

    /// <summary>A disabled storage collects changes but is not written.</summary>
    void SetEnabled(string id, bool enabled);

    void SetDirty(string id, bool dirty);

    /// <summary>Writes every changed storage now.</summary>
    void PersistChanges();

    IFullDataStorage? Get(string id);

    /// <summary>What the disk has refused, if anything: until there is room it counts in place of the file.</summary>
    IFullDataStorage? GetRefused(string id);
}
