using Autofac;

namespace Vexo.Glocalization.Plugin;

/// <summary>A text in one language.</summary>
public sealed class LocalizationText(string key, string? resource) : Localization<string>(key, resource);

public sealed class LocalizationTextBundle : LocalizationBundle<string>
{
    public void AddText(string key, string text) => localizations.Add(new LocalizationText(key, text));
    public bool ContainsKey(string key) => localizations.Exists(item => item.Key == key);
}

public sealed class LocalizationTextManager : LocalizationTypeManager<string>
{
    public override Type LocalizationBundleType => typeof(LocalizationTextBundle);
}

public sealed class LocalizationTextInstaller : LocalizationTypeInstaller<LocalizationTextManager>
{
    protected override void Load(ContainerBuilder builder)
    {
        base.Load(builder);
        builder.RegisterType<LocalizationTextBundleDotPropertiesParser>().AsImplementedInterfaces().SingleInstance();
    }
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class LocalizationTextPluginMonoInstaller() : LocalizationPluginMonoInstaller<string>(new LocalizationTextInstaller());

public sealed class LocalizationTextPluginScriptableInstaller() : LocalizationPluginScriptableInstaller<string>(new LocalizationTextInstaller());
