namespace Vexo.NumberSentenceToSpeech;

/// <summary>Lets the voice be heard.</summary>
public interface INumberSentenceToSpeechAudioPlayerBridge
{
    /// <summary>None when nothing can be heard now.</summary>
    AudioSource? PlaySound(AudioClip clip);
}
