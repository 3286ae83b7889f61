using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Tuto.Action;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Utilities.TouchableManager;

namespace Quillfen.Tallyvale;

/// <summary>While a child hesitates before a tracing area, a hand traces the digit for it, again and again.</summary>
public sealed class NbrDrawTutoHand(NbrDrawMgr drawArea, SceneObject hand) : Component
{
    // Seconds.
    const float FirstPatience = 2, RestOnStart = 0.3f;
    const float SpeedFactor = 0.5f;

    static readonly Interval laterPatience = new(4, 7);
    static readonly Vector3 beforeBeads = new(0, 0, -1.1f);

    public readonly NbrDrawMgr m_DrawArea = drawArea;
    public readonly SceneObject m_Hand = hand;

    readonly ActionManager mActManager = new();

    /// <summary>When the child did something last, and how long after that the hand comes.</summary>
    double m_TimeStamp;
    float m_Timer = FirstPatience;

    bool IsShowing => mActManager.GetNbAction() > 0;

    protected override void OnCreated() => Reset();

    protected override void OnFrame()
    {
        mActManager.Update();
        var touch = TouchableManager.Instance?.CurrentState ?? TouchState.None;
        var isAwaited = m_DrawArea.GetState() == NbrDrawMgr.State.Finger;
        var isShowing = IsShowing;
        if (isShowing && (!isAwaited || touch == TouchState.ClickDown))
            Withdraw();

        if (isShowing || !isAwaited || touch != TouchState.None)
            m_TimeStamp = Clock.Time;
        else if (Clock.Time - m_TimeStamp > m_Timer)
            StartTuto();
    }

    /// <summary>Gone at once, and as patient as at first.</summary>
    public void Reset()
    {
        Withdraw();
        m_Hand.Active = false;
        (m_TimeStamp, m_Timer) = (Clock.Time, FirstPatience);
    }

    void Withdraw()
    {
        mActManager.RemoveAll();
        // Only a lifted hand can leave.
        new ActionTutoClicDownUp(m_Hand, down: false).StartAction();
        new ActionTutoAD(m_Hand, appear: false).StartAction();
    }

    void StartTuto()
    {
        (m_TimeStamp, m_Timer) = (Clock.Time, laterPatience.Draw());
        // One hand at a time, or a child would not know which to follow.
        if (TutoManager.Instance is { IsHandFree: false } || World.Scenes.FindAll<NbrDrawTutoHand>().Exists(static other => other.IsShowing))
            return;
        var way = m_DrawArea.GetLPnt().ConvertAll(static bead => bead + beforeBeads);
        // As large on a small machine as on a chest.
        (m_Hand.Position, m_Hand.Scale, m_Hand.Active) = (way[0], Vector3.One, true);

        mActManager.Add(InTurn(
        [
            new ActionTutoAD(m_Hand, appear: true),
            new ActionTutoClicDownUp(m_Hand, down: true),
            Pause(RestOnStart),
            // Every move ends with a frame at rest; leaping over every second one keeps the pace.
            .. way.Chunk(2).SkipLast(1).Select(pair => new ActionTutoMove(m_Hand, pair[0], pair[1], SpeedFactor)),
            new ActionTutoClicDownUp(m_Hand, down: false),
            new ActionTutoAD(m_Hand, appear: false),
        ]));
    }
}
