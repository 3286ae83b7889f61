using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>For a few apples he calls in all ripe ones at once, and opens the basket to count them.</summary>
public sealed class AppleAccountant : GeneratorBase
{
    /// <summary>Seconds after a purchase for which he rests, and for which his bubble stays to take the payment.</summary>
    const float m_DelayTime = 15, m_DelayTimeShow = 1.5f;

    const float Volume = 0.4f;

    static readonly Vector3 bubblePlace = new(1.4f, 4.5f, -1);

    /// <summary>The price of one gathering; his own price is in his logic.</summary>
    public int m_CostNb = 5;

    public Model m_CostModel = Model.Apple;
    public MarketBubble? m_Bubble;
    public float m_LastTime;
    public bool m_ShowBubble, m_BubbleIsActiv, m_HasEnoughMoney;

    bool m_AccountantSoundDone;
    Animator? gestures;

    static ApplePacker? Packer => AppleToolManager.Inst?.m_Packer;
    static GeneratorManager? Trees => AppleStage.Inst?.generatorManager;
    static bool IsBasketFree => BkBasket.Inst?.IsOpenOrAskedToOpen() == false;

    public override void ManualStart()
    {
        base.ManualStart();
        gestures = m_GOOpened?.Get<Animator>();
    }

    public override void ManualUpdate()
    {
        CreateBubbles();
        base.ManualUpdate();
        if (m_Bubble == null)
            return;
        if (!m_AccountantSoundDone)
            SoundMgr.PlaySoundOnCam(Sounds.AccountantAppear, Volume);
        m_AccountantSoundDone = true;

        var rested = Clock.Time - m_LastTime;
        var waiting = (Trees?.CountProductionToCollect() ?? 0) + (Packer?.m_LItem.Count ?? 0);
        m_BubbleIsActiv = rested > m_DelayTime && waiting > 0;
        m_ShowBubble = m_Bubble.Owner.Active = m_BubbleIsActiv || rested < m_DelayTimeShow;
        m_HasEnoughMoney = BkCounterMgr.Inst?.GetNbItem(m_CostModel) >= m_CostNb;
        m_Bubble.SetDealPossible(m_HasEnoughMoney);
        gestures?.SetBool("Gathers", MActionManager.GetNbAction() > 0);
    }

    public override void Child_OnTouchUp(string name)
    {
        base.Child_OnTouchUp(name);
        if (name.Contains("Opened", StringComparison.Ordinal))
            StartActionAccountant();
    }

    public void CreateBubbles()
    {
        if (m_Bubble != null || m_Logic.m_State != State.Opened || !IsBasketFree)
            return;
        m_Bubble = MarketBubbleManager.Inst?.CreateBubbleIntIcon(m_CostNb, m_CostModel, StartActionAccountant, Owner);
        m_Bubble?.Owner.LocalPosition = bubblePlace;
    }

    public void DestroyBubbles()
    {
        m_Bubble?.Owner.Destroy();
        m_Bubble = null;
    }

    /// <summary>The purchase of one gathering.</summary>
    public void StartActionAccountant()
    {
        if (m_Bubble == null || !m_BubbleIsActiv || !m_HasEnoughMoney || !IsBasketFree || Trees == null)
            return;
        var counter = BkCounterMgr.Of(m_CostModel);
        counter.AddNb(-m_CostNb);
        MActionManager.Add(counter.CreateActionPay(m_CostNb, m_Bubble.Owner));
        MActionManager.Add(new ActionAccountantWizard(Packer, Trees));
        m_LastTime = Clock.Time;
        SoundMgr.PlaySoundOnCam(Sounds.AccountantEffect, Volume);
    }
}
