/*
 * Puts the desert into a late, busy state. Reach is polled: while the desert is at an earlier
 * stretch it imports the progress and starts the transition, then it returns false as long as the
 * clouds play. After that it wears down the rocks, sends out the bees and returns true.
 */
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The tenth stretch of the desert: cracked rocks, stones in the sand, both helpers and a swarm of bees.</summary>
static class FarDesert
{
    const int Stretch = 9;

    /// <summary>False until the clouds have left it.</summary>
    public static bool Reach()
    {
        var desert = StStage.Inst!;
        if (desert.m_Logic.m_CurrentMiniScene < Stretch)
        {
            Build(desert);
            Transition.GoTo(ScTreasure.StageChoice.Stone);
        }
        if (Transition.IsPlayingCloudsTransition)
            return false;
        // Stops one stroke short of the limit, so the rock is worn but still whole: with a limit
        // of 6 it has sustained 5.
        foreach (var rock in desert.GetCurrentMiniScene().m_LGenerator)
            while (!rock.HasExploded() && rock.m_NbStrokeSustained < rock.LimitOfStroke() - 1)
                rock.AddOneStroke(rock.SomePoint());
        ScTreasure.Inst!.BeeSwarmManager!.logicEnabled = true;
        desert.ArrBeeSwarm[0].Fly(flightSeconds: 60, beeCount: 14, escapeSeconds: 4);
        return true;
    }

    static void Build(StStage desert)
    {
        // The nine finished entries take indexes 0 to 8, so the one with rocks lands on index 9,
        // the value of m_CurrentMiniScene.
        StStage_Extension.ImportDataToObj(desert, new()
        {
            m_CurrentMiniScene = Stretch,
            m_DataMiniScenes =
            [
                .. Enumerable.Repeat(new PersistantData_StMiniScene { finished = true }, Stretch),
                new() { rocks = [new(false, 14, 0), new(true, 12, 12), new(false, 6, 0), new(false, 3, 0)] },
            ],
        });
        foreach (var tool in desert.Owner.Child("StoneDecor").GetAllBelow<GeneratorBase>(includeInactive: true))
            tool.Open();
    }
}
