using Autofac;

namespace Vexo.Glocalization;

/// <summary>Makes one more type of resource localizable.</summary>
public interface ILocalizationPlugin
{
    void Install(ContainerBuilder container);
}

/// <summary>Binds the one manager of a type of resource.</summary>
public abstract class LocalizationTypeInstaller<TManager> : Module where TManager : ILocalizationTypeManager
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterType<TManager>().AsImplementedInterfaces().SingleInstance();
}

/// <summary>A plugin that stands in a list of settings.</summary>
public abstract class LocalizationPluginScriptableInstaller : ILocalizationPlugin
{
    public abstract void Install(ContainerBuilder container);

    internal static void Install<T>(ContainerBuilder container, Module installer) where T : class
    {
        container.RegisterModule(installer);
        container.RegisterBuildCallback(scope =>
        {
            if (!scope.IsRegistered<ILocalizationTypeManager<T>>())
                throw new InvalidOperationException($"{installer.GetType().Name} binds no manager of the type {typeof(T).Name}.");
        });
    }
}

public abstract class LocalizationPluginScriptableInstaller<T>(Module installer) : LocalizationPluginScriptableInstaller where T : class
{
    public override void Install(ContainerBuilder container) => Install<T>(container, installer);
}

/// <summary>A plugin that stands on the object of a <see cref="GlocalizationMonoInstaller"/>. Nothing in the game uses this class.</summary>
public abstract class LocalizationPluginMonoInstaller<T>(Module installer) : Component, ILocalizationPlugin where T : class
{
    public void Install(ContainerBuilder container) => LocalizationPluginScriptableInstaller.Install<T>(container, installer);
}
