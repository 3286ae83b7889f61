using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale;

/// <summary>A dealer's stall: it is bought, built and unwrapped like a tree, and from then on it trades.</summary>
public partial class MarketShop : GeneratorBase
{
    public Dealer m_Dealer;

    /// <summary>The market in which it stands.</summary>
    public ScTreasure.StageChoice m_StageChoice;

    /// <summary>Where the payment goes, where the goods land, and where they come from.</summary>
    public SceneObject? m_DealerCostPosition, m_DealerGainPosition, m_DealerPosition;

    public ParticleSystem? m_InboxExplosion;

    /// <summary>Shows the dealer's joy.</summary>
    public Animator? mood;

    /// <summary>There from the start on.</summary>
    public MarketDealManager? dealManager;

    /// <summary>For each offer its bubble, while it has one, and the place of that.</summary>
    public MarketBubble?[] m_ABubble = [];
    public Vector3[] m_ABubblePos = [];

    /// <summary>The resources whose counters it wants to be seen.</summary>
    public readonly List<Model> m_Models = [];

    public MarketShop() => m_Logic = new Logic();

    protected static BkBasket Basket => BkBasket.Inst!;
    protected static bool IsBasketAway => BkBasket.Inst is { m_IsOpen: false, m_IsClosing: false };

    protected override void OnStarted()
    {
        base.OnStarted();
        MarketShopManager.Instance.RegisterShop(this);
        m_InboxExplosion ??= FindChild_LL("InBoxExplosion")?.Get<ParticleSystem>();
    }

    public override void ManualStart()
    {
        base.ManualStart();
        dealManager ??= Hire(DealHasBeenValidated);
        dealManager.CreateDeals();
        m_ABubble = new MarketBubble?[dealManager.GetNbDealSimultaneous()];
        m_ABubblePos = [.. m_ABubble.Select((_, which) => dealManager.GetCurrentDeal(which).bubblePlace)];
    }

    MarketDealManager Hire(Action validated) => m_Dealer switch
    {
        Dealer.Apple => new AppleDealManager(validated),
        Dealer.Fish => new FishDealManager(validated),
        Dealer.Food => new FoodDealManager(validated),
        Dealer.Alea => new RandomDealManager(validated),
        Dealer.Gold => new GoldDealManager(validated),
        Dealer.Bees => new BeeDealManager(validated),
        Dealer.Casino => new CasinoDealManager(validated),
        _ => throw new InvalidOperationException($"The dealer {m_Dealer} keeps no stall."),
    };

    public override void EnterStage() => dealManager?.ShowCounters();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (IsGameStarted)
            UpdateCounters();
    }

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        UpdateBubbles();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MarketShopManager.Instance.UnregisterShop(this);
    }

    public override void Child_OnTouchUp(string name)
    {
        base.Child_OnTouchUp(name);
        if (m_Logic.m_State == State.Opened)
        {
            if (name is [.., >= '0' and <= '9' and var digit] && m_ABubble.ElementAtOrDefault(digit - '0') != null)
                CallAction(digit - '0');
        }
        else if (m_Logic.m_State == State.Constructing && ScTreasure.Inst is { IsModeEditorOrVexo: true })
            m_Logic.m_State = State.InBox;
    }

    public override void StartStateOpened()
    {
        Construction.PlayUnwrapping();
        m_Logic.m_State = State.Opened;
        ShowStateVisual();
        m_InboxExplosion?.Owner.Active = true;
        m_InboxExplosion?.Play();
        mood?.SetTrigger("Happy");
        ScTreasure.Inst?.SaveSoon();
    }

    public bool IsADealPossible(int which) =>
        dealManager?.GetCurrentDeal(which) is { } deal && IsBasketAway && BkCounterMgr.Of(deal.m_ModelNameCost).GetNb() >= deal.m_Cost;

    public bool IsADealPossibleInAllBubble() => IsADealPossible(0);

    /// <summary>Opens the basket for an offer. Never for one that is too dear: only a finished sum closes it again.</summary>
    public virtual void CallAction(int _Which)
    {
        if (!IsADealPossible(_Which) || Basket.IsOpenOrAskedToOpen())
            return;
        var deal = dealManager!.GetCurrentDeal(_Which);
        (deal.m_DealerCostPosition, deal.m_DealerPosition, deal.m_DealerGainPosition) = (m_DealerCostPosition, m_DealerPosition, m_DealerGainPosition);
        deal.m_Dealer = m_Dealer;
        Basket.OpenToPay(deal);
    }

    public void CallAction0() => CallAction(0);
    public void CallAction1() => CallAction(1);
    public void CallAction2() => CallAction(2);
    public void CallAction3() => CallAction(3);
    public Action GetCallAction(int i) => i switch { 0 => CallAction0, 1 => CallAction1, 2 => CallAction2, _ => CallAction3 };

    /// <summary>The dealer has new offers; their bubbles come when the basket has gone.</summary>
    public virtual void DealHasBeenValidated()
    {
        DestroyAllBubbles();
        if (!Basket.m_IsOpen)
            mood?.SetTrigger("Happy");
    }

    public void UpdateBubbles()
    {
        for (var slot = 0; slot < m_ABubble.Length; slot++)
        {
            if (m_ABubble[slot] == null && IsBasketAway)
                CreateBubble(slot);
            m_ABubble[slot]?.SetDealPossible(IsADealPossible(slot));
        }
    }

    public virtual void CreateBubble(int which)
    {
        if (!LacksBubble(which))
            return;
        var (deal, bubbles) = (dealManager!.GetCurrentDeal(which), MarketBubbleManager.Inst!);
        void Pay() => CallAction(which); // a dealer may make more than four offers
        Hang(which, deal.m_Gain == 1
            ? bubbles.CreateBubbleIntIconIcon(deal.m_Cost, deal.m_ModelNameCost, deal.m_ModelNameGain, Pay)
            : bubbles.CreateBubbleIntIconIntIcon(deal.m_Cost, deal.m_ModelNameCost, deal.m_Gain, deal.m_ModelNameGain, Pay));
    }

    public void DestroyBubbles(int which)
    {
        m_ABubble[which]?.Owner.Destroy();
        m_ABubble[which] = null;
    }

    public void DestroyAllBubbles()
    {
        for (var slot = 0; slot < m_ABubble.Length; slot++)
            DestroyBubbles(slot);
    }

    protected bool LacksBubble(int which) => m_Logic.m_State == State.Opened && m_ABubble[which] == null && !Basket.m_IsOpen;

    protected void Hang(int which, MarketBubble bubble)
    {
        m_ABubble[which] = bubble;
        bubble.Owner.SetParent(Owner);
        (bubble.Owner.LocalPosition, bubble.Owner.Name) = (m_ABubblePos[which], $"Bubble{which}");
    }

    protected static void ShowCounter(Model model)
    {
        if (IsBasketAway && BkCounterMgr.Inst is { } counters && !counters.IsCounterVisible(model))
            counters.SetCounterVisible(model, true);
    }

    void UpdateCounters()
    {
        m_Models.Clear();
        if (m_Logic.m_State == State.Buyable)
            m_Models.Add(Model.Stone);
        foreach (var bubble in m_ABubble)
            if (bubble != null)
                m_Models.AddRange(bubble.ModelName1, bubble.ModelName2);
        foreach (var model in m_Models)
            ShowCounter(model);
    }
}
