using Quillfen.Tallyvale.Actions;
using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Core;

/// <summary>
/// Root of the game scene: waits for all stages, loads the profile's record, shows one stage at a time
/// and hands every stage the time that has passed.
/// </summary>
[HookOrder(-100)] // stages register with a root that has started
public sealed partial class ScTreasure(IDataStorageManager? dataStorageManager = null) : Component
{
    /// <summary>Names a stage everywhere in the game; saved as its number.</summary>
    public enum StageChoice
    {
        Map = 0, Apple = 1, Market = 2, Fish = 3, Stone = 4, Gold = 5, Diamond = 6, Bee = 7, Casino = 8,
        Market2 = 9, Market3 = 10, Market4 = 11, Market5 = 12, None = 13,
    }

    /// <summary>The persistent part of the root.</summary>
    public class Logic : PersistantData_Game
    {
        public StageChoice m_CurrentStageChoice = StageChoice.Apple;

        /// <summary>Local time of the last logic step.</summary>
        public DateTime m_LastDate;
    }

    /// <summary>Choices that have no stage in this scene and are not waited for.</summary>
    public List<StageChoice> nonIntegratedStages = [];

    /// <summary>A profile of this nickname, in capitals or not, is a tester's. Without one nobody is.</summary>
    public string testerCode = "";

    public static ScTreasure? Inst;

    public readonly Logic m_Logic = new();
    public readonly TutoGlobal m_TutoGlobal = new();
    public readonly ActionManager actionManager = new();
    public BkBasket? m_Basket;

    public bool m_GameIsStarted;
    public bool m_StartWithEditorParams;
    public bool m_SpecialModeVexo;

    public DiamondProgressionManager? DiamondProgressionManager { get; private set; }
    public MapProgressionManager? MapProgressionManager { get; private set; }
    public MapBubbleManager? MapBubbleManager { get; private set; }
    public BeeSwarmManager? BeeSwarmManager { get; private set; }
    public HackManager? HackManager { get; private set; }
    public MapMusicManager? MapMusicManager { get; private set; }
    public HouseProgressionManager? HouseProgressionManager { get; private set; }

    /// <summary>Who plays.</summary>
    public static IProfile? Profile => ProfileContextManager.Instance?.Profile;

    /// <summary>Whether the developers' short cuts are open.</summary>
    public bool IsModeEditorOrVexo => m_StartWithEditorParams || m_SpecialModeVexo;

    protected override void OnCreated()
    {
        Inst = this;
        m_StartWithEditorParams = false;
        ModelBank.Create();
        m_Logic.m_LastDate = Clock.LocalNow;
        LayCover();
    }

    protected override void OnStarted()
    {
        DiamondProgressionManager = Owner.GetBelow<DiamondProgressionManager>();
        MapProgressionManager = Owner.GetBelow<MapProgressionManager>();
        MapBubbleManager = Owner.GetBelow<MapBubbleManager>();
        BeeSwarmManager = Owner.GetBelow<BeeSwarmManager>();
        HackManager = Owner.GetBelow<HackManager>();
        MapMusicManager = Owner.GetBelow<MapMusicManager>();
        HouseProgressionManager = Owner.GetBelow<HouseProgressionManager>();
        m_Basket = BkBasket.Inst;
        BeginStart();
    }

    protected override void OnFrame()
    {
        if (!m_GameIsStarted)
            StepStart();
        if (m_GameIsStarted)
            StepLogic();
    }

    protected override void OnLateFrame()
    {
        m_TutoGlobal.LateUpdate();
        WriteIfDue();
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
            Save(false);
    }

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
        if (TutoGlobal.Inst == m_TutoGlobal)
            TutoGlobal.Inst = null;
    }

    // The logic clock: real time, not frame time, because houses are built while the game is closed.

    /// <summary>Stretches steps under a second; testers wait ten times less.</summary>
    public long m_LogicTimeMultiplicator = 1;

    /// <summary>Asks that the next logic step lasts 20 seconds.</summary>
    public bool m_TimeSpanAccelerationDebug;

    void StepLogic()
    {
        LiftCover();
        var elapsed = TakeElapsed();
        BeeSwarmManager?.LogicUpdate(elapsed);
        foreach (var stage in m_Stages)
            stage.LogicUpdate(elapsed);
        HouseProgressionManager?.LogicUpdate(elapsed);
        m_TutoGlobal.ManualUpdate();
        actionManager.Update();
        if (IsModeEditorOrVexo && World.Input.WasPressed(Key.S))
            Save(true);
    }

    TimeSpan TakeElapsed()
    {
        var now = Clock.LocalNow;
        var elapsed = now - m_Logic.m_LastDate;
        m_Logic.m_LastDate = now;
        if (IsModeEditorOrVexo && (World.Input.WasPressed(Key.A) || m_TimeSpanAccelerationDebug))
        {
            elapsed = TimeSpan.FromSeconds(20);
            m_TimeSpanAccelerationDebug = false;
        }
        // Somebody set the clock back: nothing shall shrink for that.
        if (elapsed.TotalSeconds < -1)
            return TimeSpan.Zero;
        return elapsed.TotalSeconds < 1 ? new(elapsed.Ticks * m_LogicTimeMultiplicator) : elapsed;
    }
}
