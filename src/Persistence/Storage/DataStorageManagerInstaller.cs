using Autofac;

namespace Vexo.Persistence;

/// <summary>Binds the one data storage manager of the application.</summary>
public sealed class DataStorageManagerInstaller(DataStorageManager.Settings settings) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<DataStorageManager>().AsSelf().AsImplementedInterfaces().SingleInstance().WithParameter(TypedParameter.From(settings));
}

/// <summary>Binds a storage in a file of its own below the data folder, already read.</summary>
public sealed class StorageScriptableInstaller(string filePath) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        var storer = new ObjectFileStorer(new EngineJsonSerializor(), Path.Combine(World.Current.Application.DataFolder, filePath));
        storer.GetPath(createIfNecessary: true);
        var storage = new FileBaseDataStorage(storer);
        builder.RegisterInstance(storage).AsSelf().AsImplementedInterfaces();
        new StorageLoader("").Load(storage);
    }
}

/// <summary>Registers a storage for as long as the scope lives that binds this.</summary>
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
