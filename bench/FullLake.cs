using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The lake with all eight fishermen at work, and a swarm of bees.</summary>
static class FullLake
{
    /// <summary>False until the clouds have left it.</summary>
    public static bool Reach()
    {
        var lake = FishStage.Inst!;
        if (!lake.m_HasEnteredStage)
        {
            foreach (var fisherman in lake.generatorManager!.m_LGenerator)
                fisherman.Open();
            Transition.GoTo(ScTreasure.StageChoice.Fish);
        }
        if (Transition.IsPlayingCloudsTransition)
            return false;
        ScTreasure.Inst!.BeeSwarmManager!.logicEnabled = true;
        lake.ArrBeeSwarm[0].Fly(flightSeconds: 60, beeCount: 14, escapeSeconds: 4);
        return true;
    }
}
