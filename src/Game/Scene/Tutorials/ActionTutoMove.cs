using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Tuto.Action;

/// <summary>Moves the hand through the world, at 10 units a second times its speed factor.</summary>
public sealed class ActionTutoMove : ActionTutobase
{
    public Vector3 m_StartPos, m_EndPos;
    public float m_SpeedFactor;
    public ActionInterpolateVec3 m_ActIntV;

    public ActionTutoMove(SceneObject hand, Vector3 start, Vector3 end, float speedFactor = 1) : base(hand)
    {
        (m_StartPos, m_EndPos, m_SpeedFactor) = (start, end, speedFactor);
        m_ActIntV = Way();
        StartActionEvent = () =>
        {
            m_ActIntV.StartAction();
            m_ActIntV.Update_LL();
        };
        DoActionEvent = () => m_ActIntV.Update_LL();
        EndActionEvent = () => m_ActIntV.EndAction();
    }

    /// <summary>From wherever the hand is when its turn comes.</summary>
    public ActionTutoMove(SceneObject hand, Vector3 end, float speedFactor = 1) : this(hand, hand.Position, end, speedFactor) =>
        StartActionEvent = () =>
        {
            m_StartPos = m_Hand.Position;
            m_ActIntV = Way();
            m_ActIntV.StartAction();
        };

    ActionInterpolateVec3 Way()
    {
        var way = new ActionInterpolateVec3(Equations.Linear, m_StartPos, m_EndPos, Vector3.Distance(m_StartPos, m_EndPos) / (m_SpeedFactor * 10));
        way.m_UpdateValue = () => m_Hand.Position = way.m_Result;
        return way;
    }
}

/// <summary>Moves the hand over the screen: x and y of its anchor, and the depth.</summary>
public sealed class ActionTutoMoveAnchor : ActionTutobase
{
    public Vector3 m_StartPos, m_EndPos;
    public float m_Duration;
    public ActionInterpolateVec3 m_ActIntV;

    public ActionTutoMoveAnchor(SceneObject hand, Vector3 start, Vector3 end, float duration) : base(hand)
    {
        (m_StartPos, m_EndPos, m_Duration) = (start, end, duration);
        var anchor = hand.Get<GUIAnchor>() ?? throw new ArgumentException($"{hand} has no anchor.", nameof(hand));
        m_ActIntV = new(Equations.Linear, start, end, duration);
        m_ActIntV.m_UpdateValue = () => anchor.m_ViewportPosition = m_ActIntV.m_Result;
        StartActionEvent = () =>
        {
            m_ActIntV.StartAction();
            m_ActIntV.Update_LL();
        };
        DoActionEvent = () => m_ActIntV.Update_LL();
        EndActionEvent = () => m_ActIntV.EndAction();
    }
}
