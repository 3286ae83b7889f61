using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

static partial class RichGame
{
    // The miner digs: only then the time of a level counts.
    static void EnrichMine(HeadlessGame game)
    {
        ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Gold);
        MineChild.Mine.Played.Enter(GoldSubStageState.DiggingDoor);
        game.Step(3);
    }
}
