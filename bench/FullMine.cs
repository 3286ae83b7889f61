using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.GoldGenerationProgression;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>A level of the mine with as many nuggets and loose rocks as any can have.</summary>
static class FullMine
{
    /// <summary>False until the clouds have left it.</summary>
    public static bool Reach()
    {
        var mine = ScTreasure.Inst!.GetStage<GoldStage>()!;
        if (mine.firstTime)
        {
            mine.firstTime = false;
            mine.Played.GenerateElements(MostGold, MostRocks, cost: 30, Model.Stone, duration: 18);
            Transition.GoTo(ScTreasure.StageChoice.Gold);
        }
        return !Transition.IsPlayingCloudsTransition;
    }
}
