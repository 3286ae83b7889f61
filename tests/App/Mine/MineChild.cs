using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.GoldSubStageState;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a child does in the mine, with real taps. The mine must be shown, and the basket closed.</summary>
static class MineChild
{
    public static GoldStage Mine => ScTreasure.Inst!.GetStage<GoldStage>()!;

    /// <summary>Taps the door of the house if it is still shut, and waits for the end of the way down.</summary>
    public static void EnterMine(this HeadlessGame game)
    {
        if (Mine.firstTime)
            game.Tap(Mine.Owner.Child("GoldDoor").Position + Vector3.UnitY / 2);
        game.Step(2);
        game.RunUntil(static () => !Mine.IsMoving);
    }

    /// <summary>Gathers nuggets, and goes deeper whenever a level is empty. Fewer than asked for when it cannot pay a miner.</summary>
    public static int GatherGold(this HeadlessGame game, int count)
    {
        game.EnterMine();
        for (var gathered = 0; gathered < count; gathered++)
        {
            if (Mine.Played.GoldOnWall == 0 && !game.GoDeeper())
                return gathered;
            game.DigOutNugget();
        }
        return count;
    }

    /// <summary>Taps at one nugget until the rocks before it are gone and one flies off. Tells how many taps that took.</summary>
    public static int DigOutNugget(this HeadlessGame game)
    {
        var level = Mine.Played;
        var (before, taps) = (level.GoldOnWall, 0);
        var nugget = level.goldItems.First(static gold => gold.m_State == GoldItem.State.OnWall);
        while (level.GoldOnWall == before)
        {
            Assert.True(++taps <= GoldGenerationProgression.MostRocks, "No tap reaches the nugget.");
            game.Tap(nugget.Owner);
        }
        return taps;
    }

    /// <summary>In a level without gold: pays the miner, waits for him and follows him down. False when he asks too much.</summary>
    public static bool GoDeeper(this HeadlessGame game)
    {
        var level = Mine.Played;
        game.RunUntil(() => level.state != Digging);
        if (level is { state: WaitingForDiggingDoor, paid: false })
            game.TapMiner();
        if (level is { state: WaitingForDiggingDoor, paid: false })
            return false;
        game.RunUntil(() => level.state == WaitingForDescend, atMost: 25);
        game.TapMiner();
        game.EnterMine();
        return true;
    }

    public static void TapMiner(this HeadlessGame game)
    {
        var miner = Mine.Played.miner;
        var chest = miner.Owner.Position + Vector3.UnitY;
        game.RunUntil(() => TouchableManager.Instance!.GetTouchableAtPosition(Camera.Main.WorldToScreen(chest))?.Owner == miner.Owner);
        game.Tap(chest);
    }
}
