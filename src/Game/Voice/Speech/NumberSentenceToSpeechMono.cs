namespace Vexo.NumberSentenceToSpeech;

/// <summary>Gives a scene a voice of its own. Nothing in the game uses this class. All scenes share one voice.</summary>
public sealed class NumberSentenceToSpeechMono : Component
{
    public NumberSentenceToSpeechPlayer? Player { get; private set; }

    public void Initialize(INumberSentenceToSpeechAudioPlayerBridge bridge) => Player = new(bridge, World.Resources);
}
