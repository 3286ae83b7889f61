namespace Vexo.Glocalization.Plugin;

/// <summary>
/// A font of forms by its resource path. The type tells it from a text.
/// Nothing in the game uses this file. A <see cref="LocalizedText"/> chooses its font.
/// </summary>
public sealed record FontAsset(string Path);

public sealed class LocalizationFont(string key, FontAsset? resource) : Localization<FontAsset>(key, resource);

public sealed class LocalizationFontBundle : LocalizationBundle<FontAsset>;

public sealed class LocalizationFontManager : LocalizationTypeManager<FontAsset>
{
    public override Type LocalizationBundleType => typeof(LocalizationFontBundle);
}

public sealed class LocalizationFontInstaller : LocalizationTypeInstaller<LocalizationFontManager>;

public sealed class LocalizationFontPluginMonoInstaller() : LocalizationPluginMonoInstaller<FontAsset>(new LocalizationFontInstaller());

public sealed class LocalizationFontPluginScriptableInstaller() : LocalizationPluginScriptableInstaller<FontAsset>(new LocalizationFontInstaller());
