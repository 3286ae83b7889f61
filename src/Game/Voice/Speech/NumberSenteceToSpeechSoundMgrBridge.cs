using Quillfen.Tallyvale.Sound;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>Speaks where the child is: at the camera.</summary>
public sealed class NumberSenteceToSpeechSoundMgrBridge : INumberSentenceToSpeechAudioPlayerBridge
{
    // Between two scenes there is no camera.
    public AudioSource? PlaySound(AudioClip clip) => World.Current.Visuals.MainCamera == null ? null : SoundMgr.PlaySoundOnCam(clip);
}
