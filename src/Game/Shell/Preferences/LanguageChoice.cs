using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Localization;

/// <summary>A flag that changes what the whole game speaks and writes. It springs back after a press, and shows that it is the chosen one.</summary>
public abstract class LanguageChoice(AppPrefManager appPrefManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : Touchable
{
    /// <summary>Lies behind the chosen flag.</summary>
    public SceneObject? m_Wreath;

    protected AppPrefManager Preferences => appPrefManager;

    protected abstract bool IsChosen { get; }

    protected override void OnStarted() => ShowChoice();

    protected override void OnFixedStep()
    {
        if (Owner.LocalScale.X < 1)
            Owner.LocalScale = Owner.LocalScale * 0.8f + new Vector3(0.2f);
        ShowChoice();
    }

    protected virtual void ShowChoice()
    {
        if (m_Wreath != null)
            m_Wreath.Active = IsChosen;
    }

    protected void Choose(TextManager.Language language, TextManager.SubLanguage subLanguage)
    {
        appPrefManager.SetCurrentLanguage(language, subLanguage);
        numberSentenceToSpeechPlayer.InitializeLanguage(TextManager.GetCultureInfoFromTextMgrLanguagePair(language, subLanguage)).Forget("change of the voice");
        Owner.LocalScale = new(0.7f);
    }
}
