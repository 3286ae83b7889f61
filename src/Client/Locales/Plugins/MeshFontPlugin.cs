namespace Vexo.Glocalization.Plugin;

/// <summary>A font of texts in the world by its resource path. Nothing in the game uses this file.</summary>
public sealed record MeshFontAsset(string Path);

public sealed class LocalizationMeshFont(string key, MeshFontAsset? resource) : Localization<MeshFontAsset>(key, resource);

public sealed class LocalizationMeshFontBundle : LocalizationBundle<MeshFontAsset>;

public sealed class LocalizationMeshFontManager : LocalizationTypeManager<MeshFontAsset>
{
    public override Type LocalizationBundleType => typeof(LocalizationMeshFontBundle);
}

public sealed class LocalizationMeshFontInstaller : LocalizationTypeInstaller<LocalizationMeshFontManager>;

public sealed class LocalizationMeshFontPluginMonoInstaller() : LocalizationPluginMonoInstaller<MeshFontAsset>(new LocalizationMeshFontInstaller());

public sealed class LocalizationMeshFontPluginScriptableInstaller() : LocalizationPluginScriptableInstaller<MeshFontAsset>(new LocalizationMeshFontInstaller());
