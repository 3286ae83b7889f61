using Quillfen.Tallyvale.Core.Parallax;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>The water where fishermen wait for a bite.</summary>
public sealed partial class FishStage : Stage
{
    /// <summary>A window narrower than this begins at the left end, or the first fisherman would stand at its very edge.</summary>
    const float NarrowShape = 1.55f;

    public static FishStage? Inst;

    public new readonly Logic m_Logic = new();
    public FishGeneratorManager? generatorManager;

    /// <summary>Frames after entering in which the camera is still held at its place.</summary>
    public int m_SetCamera = 2;

    /// <summary>Where the child looked when it last left.</summary>
    public Vector3 m_CameraMemory = new(0, 0, -20);

    public bool m_HasEnteredStage;

    protected override void OnCreated() => Inst = this;

    protected override void OnStarted()
    {
        base.OnStarted();
        generatorManager = Owner.GetBelow<FishGeneratorManager>();
    }

    // The manager began with its table, and a saved game has been laid over that.
    public override void LogicStart() => generatorManager?.m_LGenerator.ForEach(static fisherman => fisherman.ShowStateVisual());

    public override void LogicUpdate(TimeSpan elapsed) => generatorManager?.LogicUpdate(elapsed);

    public override void ManualUpdate()
    {
        if (m_SetCamera > 0)
        {
            m_SetCamera--;
            Focus(m_CameraMemory);
        }
        generatorManager?.ManualUpdate();
    }

    public override void EnterStage()
    {
        if (!m_HasEnteredStage && World.Screen.Shape < NarrowShape)
            m_CameraMemory.X = Get<ParallaxMgr>()!.m_CamXMin;
        (m_HasEnteredStage, m_SetCamera, m_CameraPosition) = (true, 2, m_CameraMemory);
        base.EnterStage();
        generatorManager?.EnterStage();
        BkCounterMgr.Inst?.SetCounterVisible(Model.Fish, true);
    }

    public override void LeaveStage(StageChoice next) => m_CameraMemory = Camera.Main.Owner.Position;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }
}
