namespace Vexo.Glocalization.Plugin;

/// <summary>A picture by its resource path. The type tells it from a text. Nothing in the game uses this file.</summary>
public sealed record SpriteAsset(string Path);

public sealed class LocalizationSprite(string key, SpriteAsset? resource) : Localization<SpriteAsset>(key, resource);

public sealed class LocalizationSpriteBundle : LocalizationBundle<SpriteAsset>;

public sealed class LocalizationSpriteManager : LocalizationTypeManager<SpriteAsset>
{
    public override Type LocalizationBundleType => typeof(LocalizationSpriteBundle);
}

public sealed class LocalizationSpriteInstaller : LocalizationTypeInstaller<LocalizationSpriteManager>;

public sealed class LocalizationSpritePluginMonoInstaller() : LocalizationPluginMonoInstaller<SpriteAsset>(new LocalizationSpriteInstaller());

public sealed class LocalizationSpritePluginScriptableInstaller() : LocalizationPluginScriptableInstaller<SpriteAsset>(new LocalizationSpriteInstaller());
