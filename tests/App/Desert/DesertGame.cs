using Newtonsoft.Json.Linq;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A child who has gone on from the forest to the desert.</summary>
public abstract class DesertGame : ForestGame
{
    protected DesertGame() => GoTo(StageChoice.Stone);

    protected static StStage Desert => StStage.Inst!;
    protected static BkCounter Stones => BkCounterMgr.Of(Model.Stone);
    protected static ApplePacker Packer => Desert.m_ToolMgr.m_Packer!;
    protected static float ViewX => Camera.Main.Owner.Position.X;

    /// <summary>All stones of the desert, wherever they are: in a rock, in the sand, in the packer or gathered.</summary>
    protected static int AllStones =>
        DesertSteps.Rocks.Where(static rock => !rock.HasExploded()).Sum(static rock => rock.m_Logic.m_MaxItem)
        + (int)DesertSteps.LyingStones.Sum(static stone => stone.m_Value) + Packer.Quantity + Stones.GetTotalUnknown();

    protected void BreakAllRocks()
    {
        while (Game.BreakRock()) { }
    }

    /// <summary>Closes the window and plays on until everything has settled.</summary>
    protected void Restart(Action<JObject>? spoil = null)
    {
        StartAgain(spoil: spoil);
        Game.Run(2);
    }

    /// <summary>Starts again in a later stretch, with whole rocks of these sizes.</summary>
    protected void RestartIn(int stretch, params int[] rocks) => Restart(stages =>
    {
        stages["StoneStage"]!["m_CurrentMiniScene"] = stretch;
        stages["StoneStage"]!["m_DataMiniScenes"] = JArray.FromObject(Enumerable.Range(0, stretch + 1).Select(i => new
        {
            finished = false,
            rocks = rocks.Select(nbStones => new { exploded = i < stretch, nbStones, nbStonesLeft = 0 }),
        }));
    });
}
