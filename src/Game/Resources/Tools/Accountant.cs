using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>For a small price he calls in everything at once, and opens the basket to count it.</summary>
public abstract class Accountant(int cost, Model costModel) : GeneratorBase
{
    /// <summary>Seconds after a purchase for which he rests, and for which his bubble stays to take the payment.</summary>
    const float m_DelayTime = 15, m_DelayTimeShow = 1.5f;

    const float Volume = 0.4f, PauseBeforeBasket = 1.4f;

    static readonly Vector3 bubblePlace = new(1.4f, 4.5f, -1);

    /// <summary>The price of one gathering; his own price is in his logic.</summary>
    public int m_CostNb = cost;

    public Model m_CostModel = costModel;

    /// <summary>What he counts.</summary>
    public Model resource = Model.Apple;

    public MarketBubble? m_Bubble;
    public double m_LastTime;
    public bool m_ShowBubble, m_BubbleIsActiv, m_HasEnoughMoney;

    bool m_AccountantSoundDone;
    Animator? gestures;

    static bool IsBasketFree => BkBasket.Inst?.IsOpenOrAskedToOpen() == false;

    /// <summary>Whether it is worth paying him now.</summary>
    protected abstract bool HasWork { get; }

    /// <summary>Ends when the last item is on its way to the counter.</summary>
    protected abstract ActionBase Gather();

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
        m_BubbleIsActiv = rested > m_DelayTime && HasWork;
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
    public virtual void StartActionAccountant()
    {
        if (m_Bubble == null || !m_BubbleIsActiv || !m_HasEnoughMoney || !IsBasketFree)
            return;
        var counter = BkCounterMgr.Of(m_CostModel);
        counter.AddNb(-m_CostNb);
        MActionManager.Add(counter.CreateActionPay(m_CostNb, m_Bubble.Owner));
        // A game that is closed before he has done his work comes back with the price.
        counter.owed.AddNb(m_CostNb);
        // A child who is leaving finds the sum when it comes back.
        var clouds = new ActionDelegate { DoActionEvent = static () => Transition.IsPlayingCloudsTransition };
        MActionManager.Add(InTurn(Gather(), Do(() => counter.owed.AddNb(-m_CostNb)), Pause(PauseBeforeBasket), clouds, Do(OpenBasket)));
        m_LastTime = Clock.Time;
        SoundMgr.PlaySoundOnCam(Sounds.AccountantEffect, Volume);
    }

    void OpenBasket()
    {
        if (BkBasket.Inst is not { m_IsOpen: false } basket || BkCounterMgr.Of(resource).GetTotalUnknown() == 0)
            return;
        basket.SetCurrentModel(resource);
        basket.OpenForAddition(BkBasket.VisuMode.ShowCard, BkBasket.GuideMode.FullyGuided, null);
    }
}
