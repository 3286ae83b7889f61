using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Localization;

/// <summary>A regional variant of the language that is chosen: Belgium counts "septante".</summary>
public sealed class BT_LanguageRegion(AppPrefManager appPrefManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer)
    : LanguageChoice(appPrefManager, numberSentenceToSpeechPlayer)
{
    public TextManager.SubLanguage m_SubLang;

    protected override bool IsChosen => Preferences.CurrentSubLanguage == m_SubLang;

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Choose(Preferences.CurrentLanguage, m_SubLang);
    }
}
