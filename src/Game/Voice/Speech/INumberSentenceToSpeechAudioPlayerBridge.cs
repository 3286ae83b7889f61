using Quillfen.Engine;
using Quillfen.Tallyvale.Sound;

namespace Vexo.NumberSentenceToSpeech;

/// <summary>Lets the voice be heard.</summary>
public interface INumberSentenceToSpeechAudioPlayerBridge
{
    /// <summary>None when nothing can be heard now.</summary>
    AudioSource? PlaySound(AudioClip clip);
}

/// <summary>Speaks where the child is: at the camera.</summary>
public sealed class NumberSenteceToSpeechSoundMgrBridge : INumberSentenceToSpeechAudioPlayerBridge
{
    // Between two scenes there is no camera.
    public AudioSource? PlaySound(AudioClip clip) => World.Current.Visuals.MainCamera == null ? null : SoundMgr.PlaySoundOnCam(clip);
}
