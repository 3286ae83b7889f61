namespace Quillfen.Tallyvale.Actions;

/// <summary>
/// Slides two black bars over the upper and lower edge of the screen, as in a film, and takes them away again.
/// Nothing in the game uses this class.
/// </summary>
public sealed class ActionFakeCinemaScreen : ActionBase
{
    public enum State { Invisible, Appearing, Visible, Disappearing }

    public State m_State;
    public double m_StartTime;
    public float m_ApparitionLength = 1;
    public float m_BlackRectHeight, m_BlackRectHeightFinal;

    /// <summary>Where the bars are, in pixels of the screen.</summary>
    public Box m_RectTop, m_RectBottom;

    public override void StartAction()
    {
        base.StartAction();
        m_BlackRectHeightFinal = World.Current.Screen.Height / 8;
        Begin(State.Appearing);
    }

    public void StartDisappearing() => Begin(State.Disappearing);

    public override bool Update_LL()
    {
        var share = (float)(Clock.FixedTime - m_StartTime) / m_ApparitionLength;
        if (share > 1)
            m_State = m_State switch { State.Appearing => State.Visible, State.Disappearing => State.Invisible, _ => m_State };
        m_BlackRectHeight = m_BlackRectHeightFinal * m_State switch
        {
            State.Appearing => share,
            State.Visible => 1,
            State.Disappearing => 1 - share,
            _ => 0,
        };
        var screen = World.Current.Screen;
        m_RectTop = new(new(0, screen.Height - m_BlackRectHeight), new(screen.Width, screen.Height));
        m_RectBottom = new(default, new(screen.Width, m_BlackRectHeight));
        return m_State != State.Invisible;
    }

    void Begin(State state)
    {
        m_State = state;
        m_StartTime = Clock.FixedTime;
    }
}
