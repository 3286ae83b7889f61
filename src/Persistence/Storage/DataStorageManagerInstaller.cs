using Autofac;

namespace Vexo.Persistence;

/// <summary>Binds the one data storage manager of the application.</summary>
public sealed class DataStorageManagerInstaller(DataStorageManager.Settings settings) : Module
{
    protected override void Load(ContainerBuilder builder) =>
        builder.RegisterType<DataStorageManager>().AsSelf().AsImplementedInterfaces().SingleInstance().WithParameter(TypedParameter.From(settings));
}
