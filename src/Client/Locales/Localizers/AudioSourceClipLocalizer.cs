namespace Vexo.Glocalization;

/// <summary>Lets a sound go on in the new language when the localizer beside it has changed the clip. Nothing in the game uses this class.</summary>
public sealed class AudioSourceClipLocalizer : Component, ILocalizerCallbackReceiver
{
    AudioSource? audioSource;
    bool initialized, wasPlaying;

    public void OnBeforeLocalize(Glocale locale, Localizer localizer, LocalizationManager localizationManager)
    {
        if (!initialized)
            audioSource = localizer.LocalizedFields.FirstOrDefault(static field => field.FieldType == typeof(AudioClip))?.Container as AudioSource;
        initialized = true;
        wasPlaying = audioSource is { IsPlaying: true } or { PlaysWhenEnabled: true };
    }

    public void OnAfterLocalize(Glocale locale, Localizer localizer, LocalizationManager localizationManager)
    {
        if (wasPlaying && audioSource is { IsPlaying: false })
            audioSource.Play();
    }
}
