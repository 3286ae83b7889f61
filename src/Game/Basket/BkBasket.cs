using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The counting basket: the board on which a child adds and pays.</summary>
public sealed class BkBasket : Touchable
{
    public enum VisuMode { ShowElt, ShowCard }

    public enum GuideMode { FullyGuided, HelpCarry, NotGuided }

    const float Depth = 10, ClosedOverhang = 1.5f, OpeningSeconds = 0.5f, AskedSeconds = 5;

    public static BkBasket? Inst;

    public readonly ActionManager MActionManager = new();
    public BkCounterMgr m_CounterMgr = null!;
    public ModelBase? m_CurrentModel;
    public bool m_IsOpen, m_IsAskedToOpen, m_IsClosing, m_WasOpenOnce;
    public float m_TimeAskedToOpen, m_LastTimeOpening = -1;
    public float m_ExtraOnLeft = 4;

    /// <summary>Testers may open the basket while it is blocked.</summary>
    public bool m_Debug_CanOpenBasketIfBlocked;

    float Width => m_ExtraOnLeft + 2 * Camera.Main.HalfWidth * 0.93f;

    protected override void OnCreated()
    {
        Inst = this;
        m_CounterMgr = new();
    }

    protected override void OnStarted()
    {
        m_CurrentModel = ModelBank.GetModel(Model.Apple);
        m_CounterMgr.CreateCounters(Owner.Find("Instance")!, Width);
    }

    public override void ManualUpdate()
    {
        // Closed, only the edge with the counters is in the picture.
        Owner.LocalPosition = new(ClosedOverhang - Camera.Main.HalfWidth - Width / 2, 0, Depth);
        m_CounterMgr.FollowPanelWidth(Width);
        if (ScTreasure.Inst is not { m_GameIsStarted: false })
            MActionManager.Update();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Inst == this)
            (Inst, BkCounterMgr.Inst) = (null, null);
    }

    public bool IsOpen() => m_IsOpen && Clock.Time > m_LastTimeOpening + OpeningSeconds;
    public bool IsOpenOrAskedToOpen() => m_IsOpen || m_IsAskedToOpen && Clock.Time < m_TimeAskedToOpen + AskedSeconds;
    public void AskToOpen() => (m_IsAskedToOpen, m_TimeAskedToOpen) = (true, Clock.Time);
    public void PostLoad() => (m_IsAskedToOpen, m_IsOpen) = (false, false);

    public ModelBase? GetCurrentModel() => m_CurrentModel;
    public BkCounter? GetCurrentCounter() => m_CurrentModel == null ? null : m_CounterMgr.GetCounter(m_CurrentModel.m_ModelName);

    public void SetCurrentModel(Model model)
    {
        m_CurrentModel = ModelBank.GetModel(model);
        BkCounterMgr.Inst?.SetSelectedCounter(model);
    }
}
