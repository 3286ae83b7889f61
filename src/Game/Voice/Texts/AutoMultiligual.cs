using System.Text;

namespace Quillfen.Tallyvale.Localization;

/// <summary>Shows a text of the game on the text mesh beside it, and follows every change of the language.</summary>
public class AutoMultiligual : Component
{
    public string Key = "";

    /// <summary>Longer lines are broken; 0: never.</summary>
    public int NbrMaxCharPerLine;

    /// <summary>Off when somebody else sets the text.</summary>
    public bool m_UseTextMgr = true;

    TextManager.Language m_LastLanguage;
    TextManager.SubLanguage m_LastSubLanguage;

    static TextManager? Texts => ProfileContextManager.Instance?.TextManager;
    static AppPrefManager? Preferences => ProfileContextManager.Instance?.AppPrefManager;

    protected override void OnStarted() => ShowKey();

    protected override void OnFrame()
    {
        if (Preferences is { } chosen && (chosen.CurrentLanguage != m_LastLanguage || chosen.CurrentSubLanguage != m_LastSubLanguage))
            ShowKey();
    }

    public virtual void SetText(string text)
    {
        if (Preferences is { } chosen)
            (m_LastLanguage, m_LastSubLanguage) = (chosen.CurrentLanguage, chosen.CurrentSubLanguage);
        if (Get<TextMesh>() is { } mesh)
            mesh.Text = BreakLine(text, NbrMaxCharPerLine);
    }

    void ShowKey()
    {
        if (m_UseTextMgr)
            SetText(Texts?.Get(Key) ?? Key);
    }

    /// <summary>As the present language breaks its lines.</summary>
    public static string BreakLine(string text, int max) => BreakLine(text, max, Texts?.IsLanguageWithRequiresForceSplitLine() ?? false);

    /// <summary>
    /// Breaks at the blank before a word that would reach the limit. Where there are no blanks, every half limit:
    /// those letters are twice as wide.
    /// </summary>
    public static string BreakLine(string text, int max, bool forced)
    {
        if (max <= 0)
            return text;
        var words = text.Split([' ', '\n']);
        var limit = forced ? max / 2 : max;
        var lines = new StringBuilder();
        int next = 1, count = 0;
        foreach (var letter in text)
        {
            var isBlank = char.IsWhiteSpace(letter);
            var nextLength = next < words.Length ? words[next].Length : 0;
            if (letter == '\n' || !forced && isBlank && nextLength + count >= limit)
            {
                lines.Append('\n');
                count = 0;
            }
            else
            {
                lines.Append(letter);
                count++;
            }
            if (forced && limit > 0 && count >= limit)
            {
                lines.Append('\n');
                count = 0;
            }
            if (isBlank)
                next++;
        }
        return lines.ToString();
    }
}
