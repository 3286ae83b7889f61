using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>A producer that a child buys: it is offered, built for a while, waits in its gift box, and then makes items.</summary>
public partial class GeneratorBase : ButClickOnMe
{
    const int MostDraws = 5;

    public Logic m_Logic = new();
    public Action? m_Action_StateHasChanged;

    /// <summary>Its key in tables and saved games.</summary>
    public string m_KeyNameForLD = "";

    /// <summary>What it has made and the child has not yet taken.</summary>
    public readonly List<ItemBase> m_LItem = [];

    public GeneratorSource[] m_ASource = [];
    public readonly ActionManager MActionManager = new();

    /// <summary>The price has left the counter and is still on its way to the bubble.</summary>
    public bool IsBeingPaid { get; private set; }

    /// <summary>What a paid producer becomes: one without a building site is there at once.</summary>
    public State StateOncePaid => m_GOConstructing == null ? State.Opened : State.Constructing;

    protected static bool IsGameStarted => ScTreasure.Inst is { m_GameIsStarted: true };

    bool IsAffordable => BkCounterMgr.Inst?.GetNbItem(m_Logic.m_CostModelName) >= m_Logic.m_Cost;

    protected override void OnStarted()
    {
        base.OnStarted();
        ManualStart();
        m_Action_StateHasChanged += ShowStateVisual;
    }

    public virtual void ManualStart()
    {
        FindVisualObjects();
        ShowStateVisual();
    }

    public virtual void EnterStage() { }

    /// <summary>Each logic step, also while its stage is hidden.</summary>
    public virtual void LogicUpdate(TimeSpan elapsed)
    {
        FinishPaymentOutOfSight();
        m_Logic.m_StatePrec = State.None;
        m_Logic.m_StateLength += elapsed;
        if (m_Logic.m_State == State.Constructing && m_Logic.m_StateLength.TotalSeconds >= m_Logic.m_DelayConstructing)
        {
            m_Logic.m_State = State.InBox;
            LaunchStateHasChanged();
        }
        foreach (var item in m_LItem)
            item.LogicUpdate(elapsed);
    }

    protected override void OnFrame()
    {
        if (!IsGameStarted)
            return;
        base.OnFrame();
        MActionManager.Update();
        m_CostBubble?.SetDealPossible(IsAffordable || IsBeingPaid);
    }

    public override void ManualUpdate()
    {
        if (!IsGameStarted)
            return;
        SetGraphicState_Constructing();
        SetGraphicState_InBox();
        SetGraphicState_Buyable();
        m_Logic.m_StatePrec = State.None;
    }

    public override void Child_OnTouchUp(string name)
    {
        if (name.Contains("Buyable", StringComparison.Ordinal))
            StartStateConstructing();
        if (name.Contains("InBox", StringComparison.Ordinal))
            StartStateOpened();
        if (name.Contains("Opened", StringComparison.Ordinal) && ScTreasure.Inst is { IsModeEditorOrVexo: true } root)
            root.m_TimeSpanAccelerationDebug = true;
    }

    /// <summary>Takes over a line of a table.</summary>
    public virtual void SetInfoToGenerator(Logic line)
    {
        (m_Logic.m_MaxItem, m_Logic.m_Order) = (line.m_MaxItem, line.m_Order);
        (m_Logic.m_State, m_Logic.m_StatePrec) = (line.m_State, line.m_StatePrec);
        (m_Logic.m_Cost, m_Logic.m_CostModelName) = (line.m_Cost, line.m_CostModelName);
    }

    public void LaunchStateHasChanged() => m_Action_StateHasChanged?.Invoke();

    /// <summary>Puts a closed producer up for sale.</summary>
    public void Offer()
    {
        (m_Logic.m_StatePrec, m_Logic.m_State) = (State.Closed, State.Buyable);
        LaunchStateHasChanged();
    }

    public virtual void BubbleCallBack_StartStateConstructing() => StartStateConstructing();

    /// <summary>The purchase. False when it is not for sale, too dear, being paid already, or the child is counting.</summary>
    public virtual bool StartStateConstructing()
    {
        if (m_Logic.m_State != State.Buyable || IsBeingPaid || !IsAffordable)
            return false;
        // The basket is still sliding in, and reckons with the old number.
        if (BkBasket.Inst is { m_IsOpen: true })
            return false;
        var counter = BkCounterMgr.Of(m_Logic.m_CostModelName);
        counter.AddNb(-m_Logic.m_Cost);
        IsBeingPaid = true;
        World.Pictures.MakeInAdvance(Owner, LifeToken);
        var flights = counter.CreateActionPay(m_Logic.m_Cost, m_CostBubble?.Owner ?? Owner);
        MActionManager.Add(InTurn(flights, Do(EndPayment)));
        return true;
    }

    /// <summary>The child left while the price was flying: what it has paid for does not wait for its return.</summary>
    protected void FinishPaymentOutOfSight()
    {
        if (!IsBeingPaid || Owner.IsActiveInScene)
            return;
        MActionManager.RemoveAll();
        EndPayment();
        m_CostBubble?.Owner.Destroy(); // with what was flying to it
        m_CostBubble = null;
    }

    void EndPayment()
    {
        IsBeingPaid = false;
        m_GOBuyable?.Active = false;
        if (StateOncePaid == State.Opened)
            StartStateOpened();
        else
        {
            m_Logic.m_State = State.Constructing;
            m_GOConstructing?.Active = true;
        }
        m_Logic.m_StateLength = TimeSpan.Zero;
        m_CostBubble?.Owner.Active = false;
    }

    public virtual void StartStateOpened()
    {
        SoundMgr.PlaySoundOnCam(Sounds.AppleBirth, 0.4f);
        m_Logic.m_State = State.Opened;
        m_GOInBox?.Active = false;
        m_GOOpened?.Active = true;
        FindChild_LL("Clouds")?.Get<ParticleSystem>()?.Play();
    }

    /// <summary>An opened producer makes what it lacks.</summary>
    /// <param name="ripe">Not 0: the items are ready to be taken at once.</param>
    public virtual void GenerateToMax(int ripe)
    {
        if (m_Logic.m_State != State.Opened)
            return;
        for (var missing = m_Logic.m_MaxItem - m_LItem.Count; missing > 0; missing--)
            GenerateOneItem(ripe);
    }

    public virtual void GenerateOneItem(int ripe) { }

    public GeneratorSource[] GetSources() => m_ASource;
    public List<ItemBase> GetLItem() => m_LItem;
    public List<ItemBase> GetLItemToCollect() => m_LItem.FindAll(IsToCollect);
    public virtual void ItemIsLeaving(ItemBase item) => m_LItem.Remove(item);

    public int CountItemToCollect()
    {
        var count = 0;
        foreach (var item in m_LItem)
            if (IsToCollect(item))
                count++;
        return count;
    }

    /// <summary>The index of a source by chance, and seldom the last one again.</summary>
    protected int DrawSource(int last)
    {
        var drawn = last;
        for (var draws = 0; draws < MostDraws && drawn == last; draws++)
            drawn = Chance.Whole(0, m_ASource.Length);
        return drawn;
    }

    static bool IsToCollect(ItemBase item) => item.isAlive() && item.CanBeCollected();
}
