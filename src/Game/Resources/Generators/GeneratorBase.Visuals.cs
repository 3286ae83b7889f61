using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale;

// What a producer looks like: a child object for each state, a price bubble and a gauge. Any of them may be missing.
public partial class GeneratorBase
{
    public SceneObject? m_GOBuyable, m_GOConstructing, m_GOInBox, m_GOOpened;
    public AutoGauge? MAutoGauge;
    public MarketBubble? m_CostBubble;

    /// <summary>Where the price bubble floats, seen from what is for sale.</summary>
    public Vector3 m_PosCostBubble = new(1.65f, 1.43f, -0.1f);

    public bool m_CostBubleIsOnLeft;

    /// <summary>How far the building has come, from 0 to 1.</summary>
    public float BuiltShare => (float)m_Logic.m_StateLength.TotalSeconds / m_Logic.m_DelayConstructing;

    public SceneObject? FindChild_LL(string name) => Owner.Find(name);

    public void FindVisualObjects()
    {
        m_GOBuyable = FindChild_LL("Buyable");
        m_GOConstructing = FindChild_LL("Constructing");
        m_GOInBox = FindChild_LL("InBox");
        m_GOOpened = FindChild_LL("Opened");
        MAutoGauge = FindChild_LL("Jauge")?.Get<AutoGauge>() ?? MAutoGauge;
        MAutoGauge?.Owner.Active = false;
        if (m_GOOpened != null)
            m_ASource = [.. m_GOOpened.GetAllBelow<GeneratorSource>(includeInactive: true)];
    }

    public void ShowStateVisual()
    {
        var state = m_Logic.m_State;
        m_GOBuyable?.Active = state == State.Buyable;
        m_GOConstructing?.Active = state == State.Constructing;
        m_GOInBox?.Active = state == State.InBox;
        m_GOOpened?.Active = state == State.Opened;
        Owner.Active = state != State.Closed;
    }

    public void SetGraphicState_Buyable()
    {
        if (m_Logic.m_State != State.Buyable)
            return;
        Owner.Active = true;
        m_GOBuyable?.Active = true;
        if (m_Logic.m_StatePrec == State.None && m_CostBubble != null || MarketBubbleManager.Inst is not { } bubbles)
            return;
        m_CostBubble?.Owner.Destroy();
        m_CostBubble = m_Logic.m_Cost == 1
            ? bubbles.CreateBubbleIcon(m_Logic.m_CostModelName, BubbleCallBack_StartStateConstructing)
            : bubbles.CreateBubbleIntIcon(m_Logic.m_Cost, m_Logic.m_CostModelName, BubbleCallBack_StartStateConstructing, null);
        m_CostBubble.Owner.SetParent(m_GOBuyable ?? Owner);
        m_CostBubble.Owner.LocalPosition = m_PosCostBubble;
        if (m_CostBubleIsOnLeft)
            m_CostBubble.SetLeftSideBubble();
    }

    public virtual void SetGraphicState_Constructing()
    {
        if (m_Logic.m_State != State.Constructing || MAutoGauge == null)
            return;
        MAutoGauge.Owner.Active = true;
        MAutoGauge.SetPercent(BuiltShare);
        MAutoGauge.SetTimer(m_Logic.m_DelayConstructing - (float)m_Logic.m_StateLength.TotalSeconds);
    }

    public virtual void SetGraphicState_InBox()
    {
        if (m_Logic.m_State != State.InBox)
            return;
        m_GOConstructing?.Active = false;
        m_GOInBox?.Active = true;
        MAutoGauge?.Owner.Active = false;
    }
}
