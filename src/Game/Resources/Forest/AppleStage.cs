/*
 * Runs the forest's logic steps and frames, and keeps its record, its tool manager and the
 * camera's last place. OnStarted looks up generatorManager; until it is found, LogicStart,
 * LogicUpdate and ManualUpdate return at once. LogicUpdate and ManualUpdate each have a countdown
 * of their own, and EnterStage restarts only the camera's, so coming back does not fill the trees
 * again.
 */
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>The apple forest, where every child begins.</summary>
public sealed partial class AppleStage : Stage
{
    public static AppleStage? Inst;

    public new readonly Logic m_Logic = new();
    public AppleGeneratorManager? generatorManager;
    public readonly AppleToolManager appleToolManager = new();

    /// <summary>Logic steps in which the trees are still filled beforehand, so that saved apples find live ones.</summary>
    public int m_WaitForGenerate = 2;

    /// <summary>Frames after entering in which the camera is still held at its place.</summary>
    public int m_WaitForCamera = 2;

    /// <summary>Where the child looked when it last left.</summary>
    public Vector3 m_CameraMemory = new(20, 0, -20);

    public bool m_HasEnteredStage;

    protected override void OnCreated() => (Inst, AppleToolManager.Inst) = (this, appleToolManager);

    protected override void OnStarted()
    {
        base.OnStarted();
        generatorManager = Owner.GetBelow<AppleGeneratorManager>();
    }

    public override void LogicStart()
    {
        if (generatorManager == null)
            return;
        // A null anywhere along this chain counts as a new game too, so the table is also read
        // when there is no status to ask.
        var isNewGame = ProfileContextManager.Instance?.ProfileStatusManager?.Status is not { m_SaveHasBeenInited: true };
        if (isNewGame || ScTreasure.Inst is { m_StartWithEditorParams: true })
            generatorManager.DecodeCSV(AppleGeneratorManager.Table);
        foreach (var tree in generatorManager.m_LGenerator)
            tree.ShowStateVisual();
    }

    public override void LogicUpdate(TimeSpan elapsed)
    {
        if (generatorManager == null)
            return;
        if (m_WaitForGenerate > 0)
        {
            m_WaitForGenerate--;
            // Filling comes before generatorManager.LogicUpdate. While firstTime holds, 0 asks for
            // growing apples, otherwise 1 asks for ripe ones. From a count of 2, steps one and two
            // fill, and step three clears firstTime.
            generatorManager.GenerateToMax(m_Logic.firstTime ? 0 : 1);
        }
        else
            m_Logic.firstTime = false;
        generatorManager.LogicUpdate(elapsed);
        appleToolManager.LogicUpdate(elapsed);
    }

    public override void ManualUpdate()
    {
        if (generatorManager == null)
            return;
        if (m_WaitForCamera > 0)
        {
            m_WaitForCamera--;
            Focus(m_CameraMemory);
        }
        generatorManager.ManualUpdate();
        appleToolManager.ManualUpdate(generatorManager);
    }

    public override void EnterStage()
    {
        m_CameraPosition = m_CameraMemory;
        m_HasEnteredStage = true;
        base.EnterStage();
        generatorManager?.EnterStage();
        m_WaitForCamera = 2;
        if (BkCounterMgr.Inst is not { } counters)
            return;
        counters.SetCounterVisible(Model.Apple, true);
        // Bees not yet known count as well, so one of either kind is enough to show the counter.
        if (counters.GetNbItem(Model.Bees) + counters.GetNbUnknownItem(Model.Bees) > 0)
            counters.SetCounterVisible(Model.Bees, true);
    }

    public override void LeaveStage(StageChoice next) => m_CameraMemory = Camera.Main.Owner.Position;

    protected override void OnDestroyed()
    {
        // If another stage has since put itself into Inst, destroying this one must not wipe that
        // entry.
        if (Inst == this)
            (Inst, AppleToolManager.Inst) = (null, null);
    }
}
