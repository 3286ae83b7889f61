namespace Vexo.NumberSentenceToSpeech;

/// <summary>Gives a scene a voice of its own.</summary>
public sealed class NumberSentenceToSpeechMono : Component
{
    public NumberSentenceToSpeechPlayer? Player { get; private set; }

    public void Initialize(INumberSentenceToSpeechAudioPlayerBridge bridge) => Player = new(bridge, World.Resources);
}
