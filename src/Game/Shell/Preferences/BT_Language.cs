using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Localization;

/// <summary>The flag of a language: a tap makes the game speak and write it.</summary>
public sealed class BT_Language(AppPrefManager appPrefManager, TextManager textManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer)
    : LanguageChoice(appPrefManager, numberSentenceToSpeechPlayer)
{
    static readonly Colour defaultColor = Colour.FromHex("FFD3F0");

    public TextManager.Language m_Language;
    public TextManager.SubLanguage m_SubLanguage;
    public required Sprite m_Sprt;
    public required TextMesh m_LngName;

    /// <summary>The language's regional variants, or friends in their place, seen only while it is chosen.</summary>
    public required SceneObject m_Regions;

    /// <summary>Resource path of a language's flag.</summary>
    public static string FlagOf(TextManager.Language language) => $"Std/Flag/Flag_{TextManager.GetExtension(language)}";

    protected override bool IsChosen => Preferences.CurrentLanguage == m_Language;

    protected override void OnStarted()
    {
        base.OnStarted();
        Compute();
    }

    public void Compute()
    {
        m_LngName.Text = textManager.GetDictionary(m_Language)["LanguageName"];
        m_Sprt.Picture = FlagOf(m_Language);
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Choose(m_Language, m_SubLanguage);
    }

    protected override void ShowChoice()
    {
        base.ShowChoice();
        ShowRegions();
    }

    public void ShowRegions()
    {
        m_LngName.Colour = IsChosen ? Colour.White : defaultColor;
        m_Regions.Active = IsChosen;
        // A tap on the flag later brings back the region, too.
        if (IsChosen)
            m_SubLanguage = Preferences.CurrentSubLanguage;
    }
}
