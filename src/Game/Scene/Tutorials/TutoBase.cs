using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Tuto.Action;
using static Quillfen.Tallyvale.Actions.Script;

/// <summary>A hint: when a child does not find a gesture, a hand shows it again and again, until it has been understood.</summary>
public abstract partial class TutoBase : Component
{
    /// <summary>Seconds for which a gesture must have been possible before it is shown.</summary>
    internal const float IdleTime = 8;

    public SceneObject? m_Hand;

    /// <summary>Runs the hand while it shows this gesture.</summary>
    public readonly ActionManager MActManager = new();

    /// <summary>Seconds from the start until the hand may come first, and between its visits. Where <see cref="IdleTime"/> is longer, that counts.</summary>
    public float m_TimeToWait = 10, m_TimeRepeat = 2;

    public float m_Timer;
    public double m_TimeStamp, m_LastClicTime;
    public Logic m_PersitantData = new();

    /// <summary>The hand is busy with this gesture.</summary>
    public bool isLaunched;

    static bool IsSwitchedOff => ScTreasure.Inst is { m_StartWithEditorParams: true };

    protected override void OnStarted()
    {
        var manager = TutoManager.Instance ?? throw new InvalidOperationException($"{this} needs a {nameof(TutoManager)} in its scene.");
        m_Hand = manager.m_Hand;
        MActManager.Start();
        m_TimeStamp = Clock.Time;
        m_Timer = m_TimeToWait;
        manager.Register(this);
    }

    protected override void OnFrame()
    {
        if (GetUnderstood() || IsSwitchedOff)
            return;
        MActManager.Update();
        if (!IsLaunchable())
            ResetLastClicTime();
        else if (Clock.Time - m_TimeStamp > m_Timer && Clock.Time - m_LastClicTime > IdleTime)
            Launch();
    }

    // Others wait for the hand.
    protected override void OnDisabled() => LeaveHand();

    protected override void OnDestroyed()
    {
        if (TutoManager.Instance is { } manager && manager.tutos.Contains(this))
            manager.Unregister(this);
    }

    /// <summary>What the hand does. It must end with <see cref="Rearm"/>.</summary>
    protected abstract ActionBase ComputeAction();

    /// <summary>Whether the gesture can be made now and the hand is free to show it.</summary>
    public virtual bool IsLaunchable() => !GetUnderstood() && !IsSwitchedOff && TutoManager.Instance is { IsHandFree: true };

    /// <summary>From now on the gesture must have been possible for a while again before it is shown.</summary>
    public void ResetLastClicTime()
    {
        m_LastClicTime = m_TimeStamp = Clock.Time;
        m_Timer = m_TimeRepeat;
    }

    public bool GetUnderstood() => m_PersitantData.m_IsUnderstood;

    /// <summary>Once understood a gesture is never shown again.</summary>
    public void SetUnderstood(bool understood)
    {
        if (GetUnderstood())
            return;
        m_PersitantData.m_IsUnderstood = understood;
        ResetLastClicTime();
        if (understood)
            LeaveHand();
    }

    /// <summary>Stops the hand if it is busy with this gesture, and leaves it to others.</summary>
    public void LeaveHand()
    {
        isLaunched = false;
        MActManager.RemoveAll();
        if (TutoManager.Instance is { IsHandFree: true } manager)
            manager.PutHandAway();
    }

    /// <summary>The first actions of every hand animation: the hand appears to the left of the middle and goes to the target.</summary>
    protected IEnumerable<ActionBase> ComeTo(SceneObject target)
    {
        var start = new Vector3(0.3f, 0.6f, 1);
        var anchor = m_Hand!.Get<GUIAnchor>()!;
        anchor.m_ViewportPosition = start;
        anchor.RefreshPos();
        return [new ActionTutoAD(m_Hand, appear: true), new ActionTutoMoveAnchor(m_Hand, start, PlaceOnScreen(target), 0.5f)];
    }

    /// <summary>The last action of every hand animation: lets the hand go, and come back later.</summary>
    protected ActionBase Rearm() => Do(() =>
    {
        m_Hand!.Get<GUIAnchorForceFollowTransform>()?.Destroy();
        if (GetUnderstood())
            return;
        isLaunched = false;
        ResetLastClicTime(); // hints that waited for the hand go first
    });

    /// <summary>Where the hand touches a target, for its anchor.</summary>
    protected static Vector3 PlaceOnScreen(SceneObject target) => new(Camera.Main.WorldToViewport(target.Position), 0.5f);

    void Launch()
    {
        m_Hand!.Active = true;
        m_LastClicTime = Clock.Time;
        isLaunched = true;
        MActManager.Add(ComputeAction());
    }
}
