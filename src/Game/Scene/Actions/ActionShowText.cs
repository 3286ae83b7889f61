using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>A point of a text's way over the screen. Nothing in the game uses this file.</summary>
public sealed class PosTarget
{
    public Vector2 m_P;
    public float m_Alpha;

    /// <summary>In seconds from the start.</summary>
    public float m_Time;

    public Vector2 m_Zoom = Vector2.One;
    public float m_RotAngle;
    public bool m_RotOnCenter;

    public PosTarget(Vector2 position, float time, float alpha) => (m_P, m_Time, m_Alpha) = (position, time, alpha);

    public PosTarget(Vector2 position, Vector2 zoom, float time, float alpha, float rotAngle, bool rotOnCenter)
        : this(position, time, alpha) => (m_Zoom, m_RotAngle, m_RotOnCenter) = (zoom, rotAngle, rotOnCenter);
}

/// <summary>Works out where a text stands that wanders over the screen, and how much of it is written. Whoever shows it draws it.</summary>
public sealed class ActionShowText : ActionBase
{
    public string m_Text;
    public Vector2 m_Pos;
    public Colour m_TextColor;
    public float m_Alpha = 1;
    public float m_HowLong;
    public double m_StartTime;
    public string m_StyleName = "Basic";
    public bool m_LetterByLetter = true;
    public float m_NbLetterPerSec = 30;
    public float m_Width = 500, m_Height = 300;
    public readonly List<PosTarget> m_LPosTarget;

    /// <summary>Where the text goes, and what of it can be read by now.</summary>
    public Box Frame { get; private set; }
    public string Written { get; private set; } = "";

    public ActionShowText(string text, Vector2 position, Colour colour, float howLong, string styleName)
    {
        (m_Text, m_Pos, m_TextColor, m_HowLong, m_StyleName) = (text, position, colour, howLong, styleName);
        m_LPosTarget = [new(position, 0, 1), new(position, howLong, 1)];
    }

    public ActionShowText(string text, Vector2 start, Vector2 end, Colour colour, float howLong, string styleName)
        : this(text, start, colour, howLong, styleName) => m_LPosTarget[1].m_P = end;

    public ActionShowText(string text, Vector2 position, float startAlpha, float endAlpha, Colour colour, float howLong, string styleName)
        : this(text, position, colour, howLong, styleName) => (m_LPosTarget[0].m_Alpha, m_LPosTarget[1].m_Alpha) = (startAlpha, endAlpha);

    public ActionShowText(string text, Box frame, Colour colour, float howLong, string styleName)
        : this(text, frame.Min, colour, howLong, styleName) => (m_Width, m_Height) = (frame.Width, frame.Height);

    public void SetStartingPos(Vector2 position)
    {
        m_LPosTarget[0] = new(position, 0, 1);
        m_Pos = position;
    }

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.Time;
    }

    public override bool Update_LL()
    {
        var elapsed = (float)(Clock.Time - m_StartTime);
        if (elapsed >= m_HowLong)
            return false;
        var i = m_LPosTarget.Count - 2;
        while (i > 0 && m_LPosTarget[i].m_Time >= elapsed)
            i--;
        var (from, to) = (m_LPosTarget[i], m_LPosTarget[i + 1]);
        var share = MathUtil.AsPercent((elapsed - from.m_Time) / (to.m_Time - from.m_Time));
        m_Pos = Vector2.Lerp(from.m_P, to.m_P, share);
        m_Alpha = from.m_Alpha + (to.m_Alpha - from.m_Alpha) * share;
        return true;
    }

    public override void OnImmediateDraw()
    {
        var elapsed = (float)(Clock.Time - m_StartTime);
        if (elapsed >= m_HowLong)
            return;
        Frame = Box.Around(m_Pos, new(m_Width, m_Height));
        Written = m_LetterByLetter ? m_Text[..Math.Min(m_Text.Length, (int)(m_NbLetterPerSec * elapsed))] : m_Text;
    }
}
