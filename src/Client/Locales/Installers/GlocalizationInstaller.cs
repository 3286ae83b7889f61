using Autofac;

namespace Vexo.Glocalization;

/// <summary>Binds the four managers, and the settings unless the container has some.</summary>
public sealed class GlocalizationInstaller(LocaleSettings? localeSettings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        if (localeSettings != null)
            builder.RegisterInstance(localeSettings).IfNotRegistered(typeof(LocaleSettings));
        // They are initialised and told in this order: bundles are loaded before screens are rewritten.
        foreach (var manager in new[] { typeof(LocaleManager), typeof(LocalizationModuleManager), typeof(LocalizationManager), typeof(LocalizerManager) })
            builder.RegisterType(manager).AsSelf().AsImplementedInterfaces().SingleInstance();
    }
}

/// <summary>Installs localization with the plugins of a list.</summary>
public sealed class GlocalizationScriptableInstaller(LocaleSettings? settings, params LocalizationPluginScriptableInstaller[] plugins)
{
    public void Install(ContainerBuilder container)
    {
        container.RegisterModule(new GlocalizationInstaller(settings));
        foreach (var plugin in plugins)
            plugin.Install(container);
    }
}

/// <summary>Installs localization with the plugins that stand on its own object. Nothing in the game uses this class.</summary>
public sealed class GlocalizationMonoInstaller(LocaleSettings? localeSettings) : Component
{
    public void Install(ContainerBuilder container)
    {
        container.RegisterModule(new GlocalizationInstaller(localeSettings));
        foreach (var plugin in Owner.Components.OfType<ILocalizationPlugin>())
            plugin.Install(container);
    }
}
