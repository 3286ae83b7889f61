using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Localization;

/// <summary>The flag of a language: a tap makes the game speak and write it.</summary>
public sealed class BT_Language(AppPrefManager appPrefManager, TextManager textManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer)
    : LanguageChoice(appPrefManager, numberSentenceToSpeechPlayer)
{
    static readonly Colour defaultColor = new(220 / 255f, 91 / 255f, 176 / 255f);

    public TextManager.Language m_Language;
    public TextManager.SubLanguage m_SubLanguage;
    public Sprite? m_Sprt;
    public TextMesh? m_LngName;

    /// <summary>The flag is found by the language's culture.</summary>
    public bool m_AutoComputeFlag = true;

    /// <summary>Names of the regional variants: the country itself, Belgium, Switzerland.</summary>
    public TextMesh? m_TxtRegion1, m_TxtRegion2, m_TxtRegion3;

    protected override void OnStarted()
    {
        Compute();
        ShowRegions();
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        ShowRegions();
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Choose(m_Language, m_SubLanguage);
    }

    public void Compute()
    {
        if (!textManager.IsPresent(m_Language))
            return;
        if (m_LngName != null)
            m_LngName.Text = textManager.GetDictionary(m_Language)["LanguageName"];
        if (m_AutoComputeFlag && m_Sprt != null)
            m_Sprt.Picture = $"Std/Flag/Flag_{TextManager.GetExtension(m_Language)}";
    }

    public void ShowRegions()
    {
        var isSelected = Preferences.CurrentLanguage == m_Language;
        if (m_LngName != null)
            m_LngName.Colour = isSelected ? Colour.White : defaultColor;
        if (isSelected && m_Language == TextManager.Language.French)
            m_SubLanguage = Preferences.CurrentSubLanguage;
        Show(m_TxtRegion1, isSelected, m_SubLanguage == TextManager.SubLanguage.None);
        Show(m_TxtRegion2, isSelected, m_SubLanguage == TextManager.SubLanguage.Belgium);
        Show(m_TxtRegion3, isSelected, m_SubLanguage is not (TextManager.SubLanguage.None or TextManager.SubLanguage.Belgium));
    }

    static void Show(TextMesh? region, bool isVisible, bool isChosen)
    {
        if (region == null)
            return;
        region.Owner.Active = isVisible;
        region.Colour = isChosen ? Colour.White : defaultColor;
    }
}
