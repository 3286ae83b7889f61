using Quillfen.Tallyvale.Actions;

namespace Quillfen.Tallyvale.Tuto.Action;

/// <summary>Something that the hand of the hints does.</summary>
public abstract class ActionTutobase(SceneObject hand) : ActionDelegate
{
    public SceneObject m_Hand = hand;
    public Animator m_Anim = hand.Get<Animator>() ?? throw new ArgumentException($"{hand} is no hand: it has no animator.", nameof(hand));
}

/// <summary>Lets the hand appear or disappear.</summary>
public sealed class ActionTutoAD : ActionTutobase
{
    public bool m_Appear;
    public string m_Trigger;

    public ActionTutoAD(SceneObject hand, bool appear) : base(hand)
    {
        m_Appear = appear;
        m_Trigger = appear ? "Apparition" : "Disparition";
        StartActionEvent = () =>
        {
            // A trigger that nothing uses up would send the hand away at its next visit.
            if (appear || m_Anim.CurrentState is not ("Disparition" or "Invisible"))
                m_Anim.SetTrigger(m_Trigger);
        };
    }
}

/// <summary>Presses the hand down or lifts it, and waits until it is there.</summary>
public sealed class ActionTutoClicDownUp : ActionTutobase
{
    public bool m_IsDown;
    public string m_StateName;

    public ActionTutoClicDownUp(SceneObject hand, bool down) : base(hand)
    {
        m_IsDown = down;
        m_StateName = down ? "Down" : "Up";
        StartActionEvent = () => m_Anim.SetBool("Drag", m_IsDown);
        DoActionEvent = () => m_Anim.CurrentState != m_StateName;
    }
}

/// <summary>Taps once, quickly. Nothing in the game uses this class.</summary>
public sealed class ActionTutoClic : ActionTutobase
{
    public bool m_HasStartClic;

    public ActionTutoClic(SceneObject hand) : base(hand)
    {
        StartActionEvent = () => m_Anim.SetTrigger("ClicRapide");
        DoActionEvent = () =>
        {
            var clicks = m_Anim.CurrentState == "ClicRapide";
            var goesOn = clicks || !m_HasStartClic;
            m_HasStartClic |= clicks;
            return goesOn;
        };
    }
}
