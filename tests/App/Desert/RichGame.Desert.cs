using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

static partial class RichGame
{
    // Stones of the first stretch lie in the second, where the packer and the accountant are for sale.
    static void EnrichDesert(HeadlessGame game)
    {
        ScTreasure.Inst!.SetCurrentStage(ScTreasure.StageChoice.Stone);
        foreach (var rock in DesertSteps.Rocks)
            rock.DoExplose(1, withSound: false);
        StStage.Inst!.OpenNextMiniScene();
        StStage.Inst.MoveOn();
        StStage.Inst.m_ToolMgr.m_Accountant!.Offer();
        game.Step(3);
    }
}
