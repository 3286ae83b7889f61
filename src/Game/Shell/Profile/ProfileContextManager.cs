using Quillfen.Tallyvale.Localization;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>Everything that belongs to the profile that plays, and the way to it for all code of the game.</summary>
public sealed class ProfileContextManager : Component
{
    public static ProfileContextManager? Instance { get; set; }

    public AnalyticsMgr m_AnalyticsMgr = new();

    public ProfileStatusManager? ProfileStatusManager { get; set; }
    public AppPrefManager AppPrefManager { get; } = new();
    public TextManager TextManager { get; } = new();
    public INumberSentenceToSpeechPlayer? NumberSentenceToSpeechPlayer { get; }
}
