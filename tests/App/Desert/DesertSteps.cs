using System.Numerics;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a child does in the desert and with the bees, by taps alone. The stage must be shown and the basket closed.</summary>
static class DesertSteps
{
    static StStage Desert => StStage.Inst!;

    public static List<StGeneratorRock> Rocks => Desert.GetCurrentMiniScene().m_LGenerator;
    public static StToolBlocker Tortoise => Desert.GetCurrentMiniScene().m_ToolBlocker;

    /// <summary>Single stones and tens.</summary>
    public static List<StItemStone> LyingStones => Desert.Owner.GetAllBelow<StItemStone>().FindAll(static stone => stone.CanBeCollected());

    /// <summary>
    /// Breaks rocks and picks up what falls until at least so many more stones are gathered, feeding the tortoise where the apples suffice.
    /// Returns how many it got: fewer when the apples have run out.
    /// </summary>
    public static int GatherStones(this HeadlessGame game, int wanted)
    {
        var counter = BkCounterMgr.Of(Model.Stone);
        var before = counter.GetTotalUnknown();
        game.RunUntil(() => counter.GetTotalUnknown() - before >= wanted || !game.PickUpStone() && !game.BreakRock() && !game.FeedTortoise(), atMost: 30);
        return counter.GetTotalUnknown() - before;
    }

    /// <summary>The middle of each thing is so far from that of the next, which lies before it.</summary>
    public static void AssertApart(this IEnumerable<ItemBase> things, float distance)
    {
        var row = things.Select(static thing => thing.GetPos()).OrderBy(static place => place.X).ToList();
        Assert.All(row.Zip(row.Skip(1)), pair => Assert.True(pair.Second.X - pair.First.X >= distance && pair.Second.Z < pair.First.Z, $"{pair}"));
    }

    /// <summary>False when none is lying.</summary>
    public static bool PickUpStone(this HeadlessGame game)
    {
        var stones = LyingStones;
        game.TapOneOf(stones.Select(static stone => stone.Owner));
        return stones.Count > 0;
    }

    /// <summary>Strikes until one more rock has burst and its stones have come to rest. False when none is whole.</summary>
    public static bool BreakRock(this HeadlessGame game)
    {
        var whole = Desert.CountLeftRocksInMiniScene();
        if (whole == 0)
            return false;
        game.RunUntil(() => !game.TapOneOf(Rocks.Where(static rock => !rock.HasExploded()).Select(static rock => rock.m_ASource[0].Owner))
            ? !game.PickUpStone() // stones may cover a small rock
            : Desert.CountLeftRocksInMiniScene() < whole, atMost: 5);
        game.Run(2);
        return Desert.CountLeftRocksInMiniScene() < whole;
    }

    /// <summary>Waits until it is hungry, pays, and waits until the next stretch is in view. False when the apples do not suffice.</summary>
    public static bool FeedTortoise(this HeadlessGame game)
    {
        var tortoise = Tortoise;
        game.RunUntil(() => tortoise.m_CostBubble != null);
        if (BkCounterMgr.Of(Model.Apple).GetNb() < tortoise.m_Logic.m_Cost)
            return false;
        game.RunUntil(() => game.TapOneOf([tortoise.m_CostBubble!.Owner]) && tortoise != Tortoise);
        game.Run(7);
        return true;
    }

    /// <summary>Waits for swarms in the stage that is shown, and catches so many bees.</summary>
    public static void CatchBees(this HeadlessGame game, int wanted)
    {
        var swarm = Core.ScTreasure.Inst!.m_CurrentStage!.ArrBeeSwarm.Single();
        var counter = BkCounterMgr.Of(Model.Bees);
        var goal = counter.GetTotalUnknown() + wanted;
        game.RunUntil(() => counter.GetTotalUnknown() >= goal
            || game.TapOneOf(swarm.bees.Where(static bee => bee.isAlive()).Select(static bee => bee.Owner)) && counter.GetTotalUnknown() >= goal,
            atMost: 340 * wanted);
    }

    /// <summary>Taps the first of these things that is in sight and not covered. False when there is none.</summary>
    public static bool TapOneOf(this HeadlessGame game, IEnumerable<SceneObject> things)
    {
        ReadOnlySpan<Vector3> around = [default, new(-0.3f, 0, 0), new(0.3f, 0, 0), new(0, 0.3f, 0), new(0, -0.3f, 0)];
        foreach (var thing in things)
            foreach (var offset in around)
            {
                var point = thing.Position + offset;
                if (!Camera.Main.View.Contains(point.AsVector2())
                    || TouchableManager.Instance!.GetTouchableAtPosition(Camera.Main.WorldToScreen(point))?.Owner != thing)
                    continue;
                game.Tap(point);
                return true;
            }
        return false;
    }
}
