namespace Vexo.NumberSentenceToSpeech;

/// <summary>
/// Speaks without the rest of the game, in any scene that has a camera. The objects that it plays on stay there.
/// Nothing in the game uses this class. The game speaks through NumberSenteceToSpeechSoundMgrBridge.
/// </summary>
public sealed class StubAudioPlayerBridge : INumberSentenceToSpeechAudioPlayerBridge
{
    SceneObject? mainCamera;

    public AudioSource PlaySound(AudioClip clip)
    {
        mainCamera ??= Camera.Main.Owner;
        var source = new AudioSource { Clip = clip };
        mainCamera.Add(new SceneObject("Word") { source });
        source.Play();
        return source;
    }
}
