namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Makes a text smaller as its lines grow longer. Nothing in the game uses this class. A <see cref="Label"/> shrinks by itself.</summary>
public sealed class AdaptFontSize : Component
{
    /// <summary>Characters of a line that has the designed size.</summary>
    public int m_NbrBase;

    public float m_Min, m_Max, m_SizeOri;
    public TextMesh? m_Txt;

    string m_CurrentText = "";

    protected override void OnStarted()
    {
        m_Txt = Get<TextMesh>();
        m_Max = m_SizeOri = m_Txt?.CharacterSize ?? 0;
        m_Min = 0.7f * m_SizeOri;
    }

    protected override void OnFrame()
    {
        if (m_Txt == null || m_Txt.Text == m_CurrentText)
            return;
        m_CurrentText = m_Txt.Text;
        var length = BiggestLine(m_CurrentText);
        if (length > 0)
            m_Txt.CharacterSize = Math.Clamp(m_SizeOri * m_NbrBase / length, m_Min, m_Max);
    }

    /// <summary>Takes over the longest line of a text that has its designed size.</summary>
    public void ComputeSizeOri(TextMesh text) => m_NbrBase = BiggestLine(text.Text);

    /// <summary>Characters of the longest line.</summary>
    public static int BiggestLine(string text)
    {
        var (longest, length) = (0, 0);
        foreach (var character in text)
        {
            length = character is '\n' or '\r' ? 0 : length + 1;
            longest = Math.Max(longest, length);
        }
        return longest;
    }
}
