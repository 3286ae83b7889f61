namespace Vexo.Glocalization.Plugin;

/// <summary>A sound in one language. Nothing in the game uses this file.</summary>
public sealed class LocalizationAudioClip(string key, AudioClip? resource) : Localization<AudioClip>(key, resource);

public sealed class LocalizationAudioClipBundle : LocalizationBundle<AudioClip>;

public sealed class LocalizationAudioClipManager : LocalizationTypeManager<AudioClip>
{
    public override Type LocalizationBundleType => typeof(LocalizationAudioClipBundle);
}

public sealed class LocalizationAudioClipInstaller : LocalizationTypeInstaller<LocalizationAudioClipManager>;

public sealed class LocalizationAudioPluginMonoInstaller() : LocalizationPluginMonoInstaller<AudioClip>(new LocalizationAudioClipInstaller());

public sealed class LocalizationAudioPluginScriptableInstaller() : LocalizationPluginScriptableInstaller<AudioClip>(new LocalizationAudioClipInstaller());
