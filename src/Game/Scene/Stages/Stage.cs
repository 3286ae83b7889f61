using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Parallax;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Core;

/// <summary>One screen of the game world: the root of the scene shows one at a time and gives time to all.</summary>
public abstract class Stage : Component
{
    public class StageBase_Logic : PersistantData_Base;

    /// <summary>Where the main camera stands while this stage is shown.</summary>
    public Vector3 m_CameraPosition = new(0, 0, -20);

    public BeeSwarm[] ArrBeeSwarm = [];
    public StageBase_Logic m_Logic = new();

    protected override void OnStarted()
    {
        ArrBeeSwarm = [.. Owner.GetAllBelow<BeeSwarm>()];
        if (Inst == null)
            Log.Info("No ScTreasure instance");
        else
            Inst.RegisterStage(this);
    }

    /// <summary>Once, after the record was read.</summary>
    public virtual void LogicStart() { }

    /// <summary>Each logic step, also while another stage is shown. The time can be months: the child was away.</summary>
    public virtual void LogicUpdate(TimeSpan elapsed) { }

    protected override void OnFrame()
    {
        if (Inst is { m_GameIsStarted: true })
            ManualUpdate();
    }

    /// <summary>Each frame while this stage is shown and the game runs.</summary>
    public virtual void ManualUpdate() { }

    public virtual void EnterStage()
    {
        Focus(m_CameraPosition);
        if (Owner.GetBelow<ParallaxBackground>() is { } background)
            background.m_Speed = default;
        BkCounterMgr.Inst?.HideAlmostAllCounters();
    }

    public virtual void LeaveStage(StageChoice next) { }

    /// <summary>Whether the counters may mark what is not counted yet while this stage is shown.</summary>
    public virtual bool ShowUnknownInCounter() => true;

    public static void Focus(Vector3 position) => Camera.Main.Owner.LocalPosition = position;

    /// <summary>A routine that takes the camera to a place.</summary>
    public static IEnumerator<Wait?> Focus(Vector3 position, float duration)
    {
        var camera = Camera.Main.Owner;
        return AnimationUtils.Move(camera, camera.LocalPosition, position, duration, Equations.BackEaseOut, Equations.Linear);
    }

    public void SetVisible(bool visible) => Owner.Active = visible;
}
