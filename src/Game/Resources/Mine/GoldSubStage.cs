using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.GoldSubStageState;

namespace Quillfen.Tallyvale;

/// <summary>One level of the mine: nuggets behind loose rocks, and a miner who digs through the door in the floor once he is paid.</summary>
public sealed partial class GoldSubStage : Component
{
    public required GoldMiner miner;

    /// <summary>The lid in the floor, and what is seen in its place once it is open.</summary>
    public required SceneObject door, openDoor;

    public GoldSubStageState state;

    /// <summary>Logic time in this state: the miner digs on while the child is away.</summary>
    public TimeSpan stateTimeSpan;

    public int diggingDoorCost, diggingDoorDuration;
    public Model diggingDoorCostModel;
    public MarketBubble? bubble;
    public bool paid;

    readonly ActionManager actionManager = new();
    GoldSubStageState stateOld;

    bool IsAffordable => BkCounterMgr.Inst?.GetNbItem(diggingDoorCostModel) >= diggingDoorCost;

    protected override void OnStarted()
    {
        GenerateDecorElements(rocks: (int)Chance.Between(4, 7.49f), torches: (int)Chance.Between(2, 3.49f),
            beams: (int)Chance.Between(2, 5.49f), doubleBeams: (int)Chance.Between(2, 5.49f));
        miner.Get<Touchable>()!.OnTouchUpEvent += OnMinerTouched;
        openDoor.Get<Touchable>()!.OnTouchUpEvent += OnMinerTouched; // a child also taps where he points
    }

    public void LogicUpdate(TimeSpan elapsed)
    {
        stateTimeSpan += elapsed;
        // The child left while the price was flying: he need not wait for its return.
        if (state == WaitingForDiggingDoor && paid && !Owner.IsActiveInScene)
        {
            actionManager.RemoveAll();
            Enter(DiggingDoor);
        }
    }

    protected override void OnFrame()
    {
        if (state != stateOld)
            Enter(state);
        ForgetWhatIsGone();
        if (state == Digging && goldItems.Count == 0)
            Enter(WaitingForDiggingDoor);
        else if (state == WaitingForDiggingDoor && paid && actionManager.GetNbAction() == 0)
            Enter(DiggingDoor);
        else if (state == DiggingDoor)
            Dig();
        actionManager.Update();
        bubble?.SetDealPossible(paid || IsAffordable);
    }

    public void Enter(GoldSubStageState next)
    {
        (state, stateOld, stateTimeSpan) = (next, next, TimeSpan.Zero);
        if (!populated && next is not (None or Descending))
            GenerateElements();

        bubble?.Owner.Destroy();
        bubble = next == WaitingForDiggingDoor
            ? MarketBubbleManager.Inst?.CreateBubbleIntIcon(diggingDoorCost, diggingDoorCostModel, DiggingDoorDeal_Make, miner.BubbleContainer)
            : null;

        var isOpen = next is WaitingForDescend or Descending;
        (door.Active, openDoor.Active) = (!isOpen, isOpen);
        miner.State = next switch
        {
            WaitingForDiggingDoor => GoldMinerState.Idle,
            DiggingDoor => GoldMinerState.Digging,
            WaitingForDescend or Descending => GoldMinerState.LookingDown,
            _ => GoldMinerState.None,
        };
        if (isOpen && ScTreasure.Inst?.m_CurrentStage is GoldStage)
            SoundMgr.PlaySoundOnCam(Sounds.MinerCheers, 0.4f);
        if (next == Descending)
            CrumbleRocks();
    }

    void Dig()
    {
        var seconds = (float)stateTimeSpan.TotalSeconds;
        miner.SetGaugePercentage(Math.Clamp(seconds / diggingDoorDuration, 0, 1));
        miner.SetGaugeTime(Math.Clamp(diggingDoorDuration - seconds, 0, diggingDoorDuration));
        if (seconds > diggingDoorDuration)
            Enter(WaitingForDescend);
    }

    void OnMinerTouched(Touchable touched)
    {
        if (state == WaitingForDescend)
            Enter(Descending);
        else if (touched.IsTap)
            DiggingDoorDeal_MakeFromMiner();
    }

    public void DiggingDoorDeal_MakeFromMiner()
    {
        if (IsAffordable)
            DiggingDoorDeal_Make();
    }

    public void DiggingDoorDeal_Make()
    {
        // A basket that is still sliding in reckons with the old number.
        if (state != WaitingForDiggingDoor || paid || BkBasket.Inst is { m_IsOpen: true })
            return;
        var counter = BkCounterMgr.Of(diggingDoorCostModel);
        counter.AddNb(-diggingDoorCost);
        actionManager.Add(counter.CreateActionPay(diggingDoorCost, bubble?.Owner ?? miner.Owner));
        paid = true;
    }
}
