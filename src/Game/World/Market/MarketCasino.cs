using System.Globalization;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

public enum CasinoState { None, Closed, Open, Turning }

/// <summary>
/// The wheel of luck: it takes its stake straight from the counter, turns, and throws what its sector shows.
/// When its turns are used up it sleeps for a while. None of this is saved, only the stall.
/// </summary>
public sealed class MarketCasino : MarketShop
{
    /// <summary>The wheel whirls, and then swings in on its sector.</summary>
    const float WhirlSeconds = 3, SettleSeconds = 3;

    /// <summary>By how many degrees a frame it slows down while it whirls.</summary>
    const float Slowing = 90;

    /// <summary>Seconds in which the child can look at its prize, before the bubble or the gauge comes.</summary>
    const float BubbleDelay = 2, GaugeDelay = 4;

    const float TesterChargingDuration = 10;

    /// <summary>Prizes lie in a row of so many places, so that the child can count them.</summary>
    const int PrizePlaces = 12;
    const float PrizePitch = 0.88f;

    public CasinoState state = CasinoState.Open, stateOld;

    public required Animator animator, horn;
    public required SpriteAnimation nubo;
    public required AutoGauge autoGauge;
    public required SceneObject roulette;

    /// <summary>The turns that are left, as a number and as petals.</summary>
    public required TextMesh textMesh;
    public required SceneObject[] petals;

    /// <summary>Clockwise from the top.</summary>
    public List<MarketCasinoRouletteItem> rouletteItems = [];
    public MarketCasinoRouletteItem? rouletteChosenItem;

    /// <summary>Degrees a frame: at the start of a turn, and now.</summary>
    public float rouletteSpeed = 100, rouletteSpeedAnimated;

    /// <summary>Where the wheel will stop, and from where it swings in; that is -1 while it still whirls.</summary>
    public float rouletteAngle, rouletteAngleBeforeDecisiveMoment = -1;

    public float rouletteElapsed;

    /// <summary>Turns of one charge, those that are left, and those that are shown.</summary>
    public int timesMax = 10, times, timesOld = -1;

    public float timesChargingDuration = 10;

    /// <summary>The age of the state by the logic clock, and by the frames in which the fairground was shown. Only these wake the wheel.</summary>
    public TimeSpan casinoStateTimeSpan;
    public float casinoStateElapsed;

    public MarketDeal? deal;

    /// <summary>The prizes that still wait to be picked up, each with its flight and its place on the ground.</summary>
    readonly Dictionary<Touchable, (Routine Flight, int Place)> prizes = [];

    Routine? timesAnimation;

    /// <summary>From the tap on the bubble until the prize comes.</summary>
    public bool HoldsStake { get; private set; }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (rouletteItems.Count == 0)
            rouletteItems = Owner.GetAllBelow<MarketCasinoRouletteItem>(includeInactive: true);
    }

    protected override void OnEnabled() => UpdateTimes();

    public override void LogicUpdate(TimeSpan elapsed)
    {
        base.LogicUpdate(elapsed);
        casinoStateTimeSpan += elapsed;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsGameStarted)
            return;
        if (state != stateOld)
            UpdateStateStart();
        UpdateState();
        UpdateBubbleState();
        foreach (var model in (ReadOnlySpan<Model>)[Model.Apple, Model.Coin, Model.Gold])
            ShowCounter(model);
    }

    public override void CreateBubble(int which)
    {
        if (!LacksBubble(which))
            return;
        deal = dealManager!.GetCurrentDeal(which);
        Basket.SetCurrentModel(deal.m_ModelNameCost);
        Hang(which, MarketBubbleManager.Inst!.CreateBubbleIntIconIcon(deal.m_Cost, deal.m_ModelNameCost, MarketBubbleManager.IconEnum.Alea, PayOne));
    }

    /// <summary>Nothing is paid in the basket here.</summary>
    public override void CallAction(int _Which) { }

    public void PayOne()
    {
        if (HoldsStake || !IsADealPossible(0))
            return;
        var counter = BkCounterMgr.Of(deal!.m_ModelNameCost);
        counter.AddNb(-deal.m_Cost);
        counter.owed.AddNb(deal.m_Cost); // a child who closes the window on a turning wheel has its stake back
        HoldsStake = true;
        MActionManager.Add(InTurn(counter.CreateActionPay(deal.m_Cost, m_DealerCostPosition!), Do(DealHasBeenValidated)));
    }

    public override void DealHasBeenValidated()
    {
        DestroyAllBubbles();
        times--;
    }

    void UpdateStateStart()
    {
        (stateOld, casinoStateTimeSpan, casinoStateElapsed) = (state, TimeSpan.Zero, 0);
        autoGauge.Owner.Active = false;
        animator.SetBool("Open", state != CasinoState.Closed);
        animator.SetBool("Turning", state == CasinoState.Turning);
        if (state != CasinoState.Turning)
            return;
        var sector = times + 1 == timesMax ? rouletteItems.FindIndex(static item => item.BigWin) : Chance.Whole(0, rouletteItems.Count);
        (rouletteChosenItem, rouletteAngle) = (rouletteItems[sector], 360f / rouletteItems.Count * (sector + 0.5f));
        (rouletteAngleBeforeDecisiveMoment, rouletteSpeedAnimated, rouletteElapsed) = (-1, rouletteSpeed, 0);
    }

    void UpdateState()
    {
        casinoStateElapsed += Clock.Delta;
        if (state == CasinoState.Turning)
            Turn();
        else if (state == CasinoState.Closed)
            Recharge();
        else if (times != timesOld)
        {
            if (times < timesOld)
                state = CasinoState.Turning;
            UpdateTimes();
        }
    }

    void Turn()
    {
        rouletteElapsed += Clock.Delta;
        if (rouletteElapsed < WhirlSeconds)
        {
            TurnTo(roulette.LocalAngles.Z + rouletteSpeedAnimated);
            rouletteSpeedAnimated = BackEaseIn(rouletteElapsed, rouletteSpeed, -Slowing, WhirlSeconds);
        }
        else if (rouletteElapsed <= WhirlSeconds + SettleSeconds)
            Settle(rouletteElapsed - WhirlSeconds);
        else
        {
            TurnTo(rouletteAngle);
            ScTreasure.Inst!.actionManager.Add(Do(GivePrize));
            state = times <= 0 ? CasinoState.Closed : CasinoState.Open;
        }
    }

    void Settle(float seconds)
    {
        if (rouletteAngleBeforeDecisiveMoment < 0)
        {
            rouletteAngleBeforeDecisiveMoment = roulette.LocalAngles.Z;
            if (rouletteAngleBeforeDecisiveMoment > rouletteAngle)
                rouletteAngle += 360;
        }
        TurnTo(ElasticEaseOut(seconds, rouletteAngleBeforeDecisiveMoment, rouletteAngle - rouletteAngleBeforeDecisiveMoment, SettleSeconds));
    }

    void TurnTo(float degrees) => roulette.LocalAngles = new(0, 0, degrees % 360);

    void Recharge()
    {
        var duration = ScTreasure.Inst!.IsModeEditorOrVexo ? TesterChargingDuration : timesChargingDuration;
        autoGauge.Owner.Active = casinoStateElapsed > GaugeDelay;
        autoGauge.SetPercent(Math.Clamp((float)casinoStateTimeSpan.TotalSeconds / timesChargingDuration, 0, 1));
        autoGauge.SetTimer(Math.Clamp(duration - casinoStateElapsed, 0, duration));
        if (casinoStateElapsed > duration)
            (state, times) = (CasinoState.Open, timesMax);
    }

    // A state that has only just been set still has the age of the one before.
    void UpdateBubbleState() => SetBubbleVisible(state == CasinoState.Open && state == stateOld && casinoStateTimeSpan.TotalSeconds >= BubbleDelay);

    public void SetBubbleVisible(bool visible) => m_ABubble[0]?.Owner.Active = visible;

    public void UpdateTimes()
    {
        timesAnimation?.Stop();
        timesAnimation = Run(TimesAnimation());
        (textMesh.Text, timesOld) = (times.ToString(CultureInfo.InvariantCulture), times);
        for (var i = 0; i < petals.Length; i++)
            petals[i].Active = i < times;
    }

    IEnumerator<Wait?> TimesAnimation()
    {
        (nubo.Frame, textMesh.Enabled) = (1, false);
        yield return Wait.Seconds(1);
        (nubo.Frame, textMesh.Enabled) = (0, true);
    }

    void GivePrize()
    {
        HoldsStake = false;
        BkCounterMgr.Of(deal!.m_ModelNameCost).owed.AddNb(-deal.m_Cost);
        if (rouletteChosenItem!.BigWin)
            animator.SetTrigger("BigWin");
        var delay = 0f;
        foreach (var gain in rouletteChosenItem.Gains)
            for (var left = gain.DrawAmount(); left > 0; left--)
                Throw(gain.ModelName, delay += Chance.Between(0.1f, 0.3f));
    }

    void Throw(Model model, float delay)
    {
        var item = ModelBank.GetModel(model).CreateItem(m_DealerCostPosition!.Parent, m_DealerPosition!.LocalPosition, 0, ItemBase.ModelType.Positiv);
        item.LieForTheTaking();
        item.Owner.Active = false;
        item.OnTouchUpEvent += ItemGainedClicked;
        var place = Enumerable.Range(0, prizes.Count + 1).Except(prizes.Values.Select(static prize => prize.Place)).First();
        prizes[item] = (ScTreasure.Inst!.Run(Fly(item.Owner, place, delay)), place); // it lands also when the child has left
    }

    /// <summary>The row fills from its middle, to the right and to the left in turn. What finds it full lies in the gaps.</summary>
    static float OffsetOf(int place)
    {
        var (fullRows, turn) = Math.DivRem(place, PrizePlaces);
        var aside = (turn + 1) / 2;
        var slot = turn % 2 == 0 ? -aside : aside;
        var shift = 1f / (fullRows + 1) - 1.5f; // half a place for the first row, another half for the second
        return PrizePitch * (slot + shift);
    }

    IEnumerator<Wait?> Fly(SceneObject item, int place, float delay)
    {
        yield return Wait.For(AnimationUtils.PlaySoundDelayed(delay, Sounds.MoveToCounter3, 0.6f));
        item.Active = true;
        horn.Play("Toot");
        yield return Wait.For(GoodsFlight.Toss(item, m_DealerGainPosition!.LocalPosition + OffsetOf(place) * Vector3.UnitX));
    }

    public void ItemGainedClicked(Touchable touchable)
    {
        touchable.OnTouchUpEvent -= ItemGainedClicked;
        if (prizes.Remove(touchable, out var prize))
            prize.Flight.Stop();
        ((ItemBase)touchable).BeTaken();
    }
}
