using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.HouseControllerState;

namespace Quillfen.Tallyvale;

/// <summary>Leads one house through its life: it is offered, built and unwrapped, and then its mole offers, makes and hands over gift after gift.</summary>
public sealed partial class HouseController
{
    // Seconds after a gift has burst open: the candies fly, the Nubos try the new thing, the feast is over.
    const float CandyTime = 2, TryingTime = 3, FeastTime = 10;

    /// <summary>The mole needs a moment to go below before its gauge shows, and to come up before it can be tapped.</summary>
    const float GaugeTime = 1, PresentTime = 0.5f;

    const int ShortestPause = 10, LongestPause = 19;

    readonly HouseProgression progression;
    HouseControllerState state = Teasing, stateOld;
    int elementDealIndexOld = -1;

    /// <summary>Seconds of the pause between two gifts.</summary>
    float duration;

    /// <summary>A tap on the mole opens the gift.</summary>
    bool moleListener;

    public HouseController(House house, HouseProgression progression)
    {
        (House, this.progression) = (house, progression);
        foreach (var part in house.Generator.Owner.Child("States").Children.Append(house.Mole.Owner))
            part.Get<Touchable>()!.OnTouchUpEvent += OnTapped;
    }

    public House House { get; }

    /// <summary>What is written here is shown in the next frame. Its time begins at once: a save in between must not get that of the old state.</summary>
    public HouseControllerState State
    {
        get => state;
        set => (state, StateTimeSpan) = (value, value == state ? StateTimeSpan : TimeSpan.Zero);
    }

    /// <summary>How many gifts were opened, which is the index of the next.</summary>
    public int ElementDealIndex { get; set => field = Math.Max(0, value); }

    /// <summary>Logic time in this state.</summary>
    public TimeSpan StateTimeSpan { get; set; }

    /// <summary>The next state that is entered comes from a saved game, and keeps its time.</summary>
    public bool DontResetTimeSpan { get; set; }

    /// <summary>A saved game tells by the time alone whether the candies have flown.</summary>
    public TimeSpan TimeToSave => generateCandies && Seconds > CandyTime ? TimeSpan.FromSeconds(CandyTime) : StateTimeSpan;

    public bool HasGiftsLeft => ElementDealIndex < progression.elementDeals.Count;

    static bool IsTester => ScTreasure.Inst is { IsModeEditorOrVexo: true };
    double Seconds => StateTimeSpan.TotalSeconds;
    HouseElementDeal NextGift => progression.GetElementDeal(ElementDealIndex);
    HouseElementDeal OpenedGift => progression.GetElementDeal(ElementDealIndex - 1);

    /// <summary>Goes on with a saved game; the time of the absence comes afterwards.</summary>
    public void Resume(HouseControllerState saved, int giftsOpened, TimeSpan time)
    {
        (state, stateOld, ElementDealIndex, StateTimeSpan, DontResetTimeSpan) = (saved, None, giftsOpened, time, true);
        generateCandies = saved == OpeningGift && Seconds <= CandyTime;
    }

    public void UpdateTimeSpan(TimeSpan timeSpan) => StateTimeSpan += timeSpan;

    public void Update()
    {
        if (ElementDealIndex != elementDealIndexOld)
            ShowOpenedGifts();
        if (state != stateOld)
            EnterState();
        StepState();
        houseDealBubble?.SetDealPossible(IsHouseDealPossible());
        houseElementDealBubble?.SetDealPossible(IsHouseElementDealPossible());
        KeepCandies();
    }

    /// <summary>A new bubble has stood at its home for a frame: from now on it may wait at the edge of the screen.</summary>
    public void LateUpdate()
    {
        houseDealBubble?.m_BubbleAlwaysOnScreen = true;
        houseElementDealBubble?.m_BubbleAlwaysOnScreen = true;
    }

    /// <summary>A routine that keeps the way to the map hidden.</summary>
    public static IEnumerator<Wait?> HideButtons(float duration)
    {
        for (var end = Clock.Time + duration; Clock.Time < end;)
        {
            ButGoToMap.SetVisible(false);
            yield return null;
        }
    }

    void ShowOpenedGifts()
    {
        House.OpenAllElements();
        foreach (var gift in progression.elementDeals.Skip(ElementDealIndex))
            House.CloseElement(gift.m_HouseElementName);
        elementDealIndexOld = ElementDealIndex;
    }

    void EnterState()
    {
        if (!DontResetTimeSpan)
            (StateTimeSpan, generateCandies) = (TimeSpan.Zero, state == OpeningGift);
        (stateOld, DontResetTimeSpan, moleListener) = (state, false, false);
        ShowOpenedGifts();
        DestroyBubbles();
        if (state == OpeningGift)
            House.Get<HouseKnocker>()!.FinishWelcoming(); // its end would break off the feast

        (House.HouseState, House.NuboState) = state switch
        {
            Teasing => (HouseState.Teasing, HouseNuboState.Idle),
            WaitForBuyingHouse => (HouseState.WaitingForBuilding, HouseNuboState.Idle),
            BuildingHouse => (HouseState.Building, HouseNuboState.Idle),
            WaitForOpeningHouse => (HouseState.WaitingForOpening, HouseNuboState.Idle),
            OpeningGift => (HouseState.Open, HouseNuboState.Happy),
            _ => (House.HouseState == HouseState.Open ? HouseState.Open : HouseState.Closed, HouseNuboState.Loop),
        };
        House.Mole.State = state switch
        {
            WaitForBuyingGift => HouseMoleState.Open,
            WaitForOpeningGift => HouseMoleState.OpenPresent,
            _ => HouseMoleState.Closed,
        };

        if (state == WaitForBuyingHouse)
            houseDealBubble = CreateBubble(progression.houseDeal, House.Generator.BubbleContainer, OnClicked_StartBuildingHouse);
        else if (state == WaitForBuyingGift)
            houseElementDealBubble = CreateBubble(NextGift, House.Mole.BubbleContainer, OnClicked_StartBuildingGift);
        else if (state == Chill)
            duration = Chance.Whole(ShortestPause, LongestPause + 1);
        else if (state == OpeningGift)
            House.Play(House.HappyElementSound);
    }

    void StepState()
    {
        switch (state)
        {
            case Teasing when DiamondProgressionManager.Inst?.level >= progression.houseDeal.m_ConstellationsRequired:
                State = WaitForBuyingHouse;
                break;
            case WaitForBuyingHouse:
                ShowCounter(progression.houseDeal.m_ModelNameCost);
                break;
            case BuildingHouse:
                if (Build(House.Generator.AutoGauge, progression.houseDeal.m_BuildingDuration))
                    State = WaitForOpeningHouse;
                break;
            case Chill when Seconds > duration:
                OfferNextGift();
                break;
            case WaitForBuyingGift:
                ShowCounter(NextGift.m_ModelNameCost);
                break;
            case BuildingGift:
                House.Mole.AutoGauge.Owner.Active = Seconds > GaugeTime;
                if (Build(House.Mole.AutoGauge, NextGift.m_BuildingDuration))
                    State = WaitForOpeningGift;
                break;
            case WaitForOpeningGift:
                moleListener = Seconds > PresentTime && handingOver is not { IsRunning: true };
                break;
            case OpeningGift:
                Feast();
                break;
        }
    }

    /// <summary>Shows how far the work is; true when it is done.</summary>
    bool Build(AutoGauge gauge, float seconds)
    {
        var done = (float)Math.Clamp(Seconds, 0, seconds);
        gauge.SetPercent(done / seconds);
        gauge.SetTimer(seconds - done);
        return Seconds >= seconds;
    }

    void OfferNextGift()
    {
        if (HasGiftsLeft)
            State = WaitForBuyingGift;
        else if (House.NuboState == HouseNuboState.Static) // a greeting has sent them back to the last gift
            House.NuboState = HouseNuboState.Loop;
    }

    void ShowCounter(Model model)
    {
        if (House.Owner.IsActiveInScene && BkCounterMgr.Inst is { } counters && !counters.IsCounterVisible(model) && !counters.HasPushCounters())
            counters.SetCounterVisible(model, true);
    }

    // Of a site only the part of its state is there to be tapped, and the mole only once the house stands.
    void OnTapped(Touchable part)
    {
        if (part.IsPan || state != stateOld)
            return;
        Action? answer = state switch
        {
            WaitForOpeningHouse when part == House.Generator.Gift => OnClicked_OpenHouseGift,
            WaitForOpeningGift when moleListener => OnClicked_OpenHouseElementGift,
            _ when !IsTester => null,
            Teasing => OnClicked_JumpTeasing,
            BuildingHouse => OnClicked_FinishBuildingHouse,
            Chill => OnClicked_WaitForBuyingGift,
            BuildingGift => OnClicked_FinishBuildingGift,
            _ => null,
        };
        answer?.Invoke();
    }

    // A tester need not wait.
    public void OnClicked_JumpTeasing() => State = WaitForBuyingHouse;
    public void OnClicked_FinishBuildingHouse() => State = WaitForOpeningHouse;
    public void OnClicked_WaitForBuyingGift() => OfferNextGift();
    public void OnClicked_FinishBuildingGift() => State = WaitForOpeningGift;
}
