using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>Writes the number of the text mesh beside it as children of the present country do.</summary>
public sealed class NbrAutoFont : Component
{
    Language m_CurrentLang;

    static Language CurrentLanguage => ProfileContextManager.Instance?.AppPrefManager.CurrentLanguage ?? Language.English;

    public static Language CurrentStyle => GetFontCorrespondingToLanguage(CurrentLanguage);

    /// <summary>The language that stands for a style of writing digits.</summary>
    public static Language GetFontCorrespondingToLanguage(Language language) => language switch
    {
        Language.French or Language.Finnish or Language.ChineseSimplified => language,
        Language.Norwegian or Language.Swedish or Language.Danish => Language.Norwegian,
        _ => Language.English,
    };

    /// <summary>Resource path of the present number font.</summary>
    public static string GetFont() => NumberFonts.PathOf(CurrentStyle);

    protected override void OnStarted() => ApplyFont();

    protected override void OnFrame()
    {
        if (m_CurrentLang != CurrentLanguage)
            ApplyFont();
    }

    public void ApplyFont()
    {
        m_CurrentLang = CurrentLanguage;
        if (Get<TextMesh>() is { } mesh)
            mesh.Font = GetFont();
    }
}
