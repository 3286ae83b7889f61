using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Localization;

/// <summary>A button that changes what the whole game speaks and writes, and springs back after a press.</summary>
public abstract class LanguageChoice(AppPrefManager appPrefManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : Touchable
{
    protected AppPrefManager Preferences => appPrefManager;

    protected void Choose(TextManager.Language language, TextManager.SubLanguage subLanguage)
    {
        appPrefManager.SetCurrentLanguage(language, subLanguage);
        numberSentenceToSpeechPlayer.InitializeLanguage(TextManager.GetCultureInfoFromTextMgrLanguagePair(language, subLanguage)).Forget("change of the voice");
        Owner.LocalScale = new(0.7f);
    }

    protected override void OnFixedStep()
    {
        if (Owner.LocalScale.X < 1)
            Owner.LocalScale = Owner.LocalScale * 0.8f + new Vector3(0.2f);
    }
}
