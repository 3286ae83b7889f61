using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The map with all its places open under a wheel that never rests, and the cave with five diamonds that shine.</summary>
[HookOrder(-200)] // turns the wheel before the map reads it
sealed class WideWorld : Component
{
    const int FramesPerNotch = 15, NotchesPerWay = 10;

    /// <summary>False until the clouds have left it.</summary>
    public static bool ReachMap()
    {
        if (!Reach(StageChoice.Map, level: 5, achieved: 0))
            return false;
        Inst!.Owner.Add(new WideWorld());
        return true;
    }

    public static bool ReachCave() => Reach(StageChoice.Diamond, level: 0, achieved: 5);

    /// <summary>The game of a child who has come so far, and needs no hints.</summary>
    public static void Open(int level, int achieved)
    {
        Inst!.m_TutoGlobal.m_MapVisitCounter = 9;
        (Inst.DiamondProgressionManager!.level, Inst.DiamondProgressionManager.achieved) = (level, achieved);
    }

    static bool Reach(StageChoice stage, int level, int achieved)
    {
        if (Inst!.GetCurrentStage() != stage)
        {
            Open(level, achieved);
            Transition.GoTo(stage);
        }
        return !Transition.IsPlayingCloudsTransition;
    }

    protected override void OnFrame()
    {
        if (Clock.Frame % FramesPerNotch == 0)
            World.Input.TurnWheel(Clock.Frame / FramesPerNotch / NotchesPerWay % 2 == 0 ? 1 : -1);
    }
}
