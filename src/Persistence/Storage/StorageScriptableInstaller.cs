using Autofac;

namespace Vexo.Persistence;

/// <summary>Binds a storage in a file of its own below the data folder, already read. Nothing in the game uses this class.</summary>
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
