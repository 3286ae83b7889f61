using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

static partial class RichGame
{
    // One fisherman is at work, and the next for sale.
    static void EnrichLake(HeadlessGame game)
    {
        ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Fish);
        LakeChild.Fishermen[0].StartStateOpened();
        LakeChild.Fishermen[1].Offer();
        game.Step(3);
    }
}
