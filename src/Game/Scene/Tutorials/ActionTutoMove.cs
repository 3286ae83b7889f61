using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Tuto.Action;

/// <summary>Leads the hand evenly from one place to another.</summary>
public abstract class ActionTutoWay : ActionTutobase
{
    public Vector3 m_StartPos, m_EndPos;
    public ActionInterpolateVec3 m_ActIntV;

    protected ActionTutoWay(SceneObject hand, Vector3 start, Vector3 end, float duration) : base(hand)
    {
        (m_StartPos, m_EndPos) = (start, end);
        m_ActIntV = new(Equations.Linear, start, end, duration);
        m_ActIntV.m_UpdateValue = () => PutHand(m_ActIntV.m_Result);
        StartActionEvent = () =>
        {
            m_ActIntV.StartAction();
            m_ActIntV.Update_LL();
        };
        DoActionEvent = m_ActIntV.Update_LL;
        EndActionEvent = m_ActIntV.EndAction;
    }

    protected abstract void PutHand(Vector3 place);
}

/// <summary>Moves the hand through the world, at 10 units a second times its speed factor.</summary>
public sealed class ActionTutoMove : ActionTutoWay
{
    public float m_SpeedFactor;

    public ActionTutoMove(SceneObject hand, Vector3 start, Vector3 end, float speedFactor = 1)
        : base(hand, start, end, Duration(start, end, speedFactor)) => m_SpeedFactor = speedFactor;

    /// <summary>From wherever the hand is when its turn comes.</summary>
    public ActionTutoMove(SceneObject hand, Vector3 end, float speedFactor = 1) : this(hand, hand.Position, end, speedFactor) =>
        StartActionEvent = () =>
        {
            m_ActIntV.m_StartValue = m_StartPos = m_Hand.Position;
            m_ActIntV.m_Duration = Duration(m_StartPos, m_EndPos, m_SpeedFactor);
            m_ActIntV.StartAction();
        };

    protected override void PutHand(Vector3 place) => m_Hand.Position = place;

    static float Duration(Vector3 start, Vector3 end, float speedFactor) => Vector3.Distance(start, end) / (speedFactor * 10);
}

/// <summary>Moves the hand over the screen: x and y of its anchor, and the depth.</summary>
public sealed class ActionTutoMoveAnchor(SceneObject hand, Vector3 start, Vector3 end, float duration) : ActionTutoWay(hand, start, end, duration)
{
    readonly GUIAnchor anchor = hand.Get<GUIAnchor>() ?? throw new ArgumentException($"{hand} has no anchor.", nameof(hand));

    public float m_Duration => m_ActIntV.m_Duration;

    protected override void PutHand(Vector3 place) => anchor.m_ViewportPosition = place;
}
