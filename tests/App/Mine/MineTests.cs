using Newtonsoft.Json.Linq;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GoldSubStageState;
using static Quillfen.Tallyvale.Tests.MineChild;

namespace Quillfen.Tallyvale.Tests;

public sealed class MineTests : ForestGame
{
    public MineTests() => GoTo(StageChoice.Gold);

    static GoldSubStage Level => Mine.Played;
    static BkCounter Stones => BkCounterMgr.Of(Model.Stone);
    static int Gold => BkCounterMgr.Of(Model.Gold).GetTotalUnknown();
    static Model[] Counters => [.. Enum.GetValues<Model>().Where(BkCounterMgr.Inst!.IsCounterVisible)];

    [Fact]
    public void Each_level_has_its_price_its_gold_and_its_digging_time()
    {
        var table = Mine.Get<GoldGenerationProgression>()!;
        int[] levels = [0, 1, 2, 3, 4, 5, 10, 30];
        Assert.Equal(
            [(30, Model.Stone, 3, 4), (60, Model.Bees, 4, 5), (3, Model.Coin, 5, 6), (2, Model.FoodA, 6, 7), (60, Model.Bees, 7, 8), (3, Model.Coin, 8, 9),
                (100, Model.Apple, 13, 14), (1, Model.Coin, 25, 18)],
            levels.Select(table.GetGenerationInfo).Select(static row => (row.minerDiggingCost, row.minerDiggingCostModel, row.nbGold, row.minerDiggingDuration)));
    }

    [Fact]
    public void The_ladder_below_the_door_leads_down_too()
    {
        Game.Tap(Mine.Owner.Child("GoldDoor").Position - 2 * Vector3.UnitY);

        Assert.True(Mine.IsMoving);
    }

    [Fact]
    public void Rocks_take_the_taps_until_a_nugget_lies_bare_and_the_last_nugget_brings_the_miner()
    {
        Assert.Equal((-20, -1), (Mine.Owner.Position.Y, Mine.currentSubStage));
        Game.EnterMine();
        var rocks = Level.RocksOnWall;
        Assert.InRange(rocks, 90, 109);
        Assert.Equal([Model.Stone, Model.Gold], Counters);

        var taps = Game.DigOutNugget() + Game.DigOutNugget() + Game.DigOutNugget();
        Game.Run(1.2);

        Assert.True(taps > 3, "No rock lay before any nugget.");
        Assert.Equal((3, rocks - (taps - 3)), (Gold, Level.Owner.GetAllBelow<GoldDigRock>().Count));
        Assert.Equal((WaitingForDiggingDoor, GoldMinerState.Idle, "30"), (Level.state, Level.miner.State, Level.bubble!.m_TextNum1!.Text));
    }

    [Fact]
    public void The_miners_price_can_be_read_below_five_counters_in_a_narrow_window()
    {
        Game.World.Screen.Resize(960, 720);
        foreach (var model in new[] { Model.Coin, Model.Bees, Model.Candy })
            BkCounterMgr.Of(model).SetNb(1);
        Game.GatherGold(3);
        Game.Run(1);

        var price = Level.bubble!.m_TextBull!.Get<Sprite>()!.Bounds;
        Assert.Equal(5, Counters.Length);
        Assert.Null(BkCounterMgr.Inst!.RightEdgeBetween(price.Min.Y, price.Max.Y));
        Assert.Equal(price, price.Meet(Camera.Main.View));
    }

    [Fact]
    public void The_miner_digs_only_for_his_whole_price_and_takes_it_once()
    {
        Stones.SetNb(29);
        Assert.Equal(3, Game.GatherGold(4));
        Game.Tap(Level.bubble!.Owner);
        Assert.Equal((29, false), (Stones.GetNb(), Level.bubble.m_DealIsPossible));

        Stones.SetNb(70);
        Game.Step();
        var chest = Level.miner.Owner.Position + Vector3.UnitY;
        Game.Drag(chest, chest + 3 * Vector3.UnitX);
        Assert.Equal(70, Stones.GetNb()); // a drag buys nothing
        Game.Tap(Level.bubble.Owner);
        Game.TapMiner();
        Game.RunUntil(static () => Level.state == DiggingDoor);
        Game.Run(3.9);
        Game.TapMiner();
        Assert.Equal((40, DiggingDoor, true), (Stones.GetNb(), Level.state, Level.door.Active));
        Game.Run(0.2);
        Assert.Equal((WaitingForDescend, false), (Level.state, Level.door.Active));
        Assert.Equal([Model.Gold], Counters);
    }

    [Fact]
    public void However_deep_the_child_goes_three_levels_live_and_the_way_down_swings()
    {
        foreach (var model in Enum.GetValues<Model>().SkipLast(1))
            BkCounterMgr.Of(model).SetNb(200);

        Assert.Equal(18, Game.GatherGold(3 + 4 + 5 + 6));
        PayAndWait();
        Game.TapMiner();
        var heights = Enumerable.Range(0, 90).Select(_ =>
        {
            Game.Step();
            return Mine.Owner.Position.Y;
        }).ToList();

        Assert.True(heights.Min() < 60 && heights.Max() > 80, "It does not swing beyond its ends.");
        Assert.Equal((4, 4, 80f, 18, 7), (Mine.level, Mine.currentSubStage, heights[^1], Gold, Level.GoldOnWall));
        Assert.Equal(3, Mine.Owner.GetAllBelow<GoldSubStage>(includeInactive: true).Count);
        Assert.Equal(3, Mine.subStages.Count(static level => level != null)); // the others are not kept in memory
        Assert.Equal(Level.RocksOnWall, Mine.Owner.GetAllBelow<GoldDigRock>(includeInactive: true).Count);
    }

    [Fact]
    public void A_game_closed_at_any_moment_of_a_level_loses_nothing_and_doubles_nothing()
    {
        Stones.SetNb(35);
        StartAgain();
        Assert.Equal((0, Digging, 3), (Mine.level, Level.state, Level.GoldOnWall)); // its door was never tapped

        Game.Run(1);
        Game.GatherGold(2);
        var rocks = Level.RocksOnWall;
        ComeBack(); // a nugget still flies, and rocks still burst
        Assert.Equal((2, 1, rocks), (Gold, Level.GoldOnWall, Level.RocksOnWall));

        Game.GatherGold(1);
        Game.Run(1);
        rocks = Level.RocksOnWall;
        ComeBack();
        Assert.Equal((3, WaitingForDiggingDoor, rocks), (Gold, Level.state, Level.RocksOnWall));

        Game.TapMiner();
        StartAgain(); // the price still flies
        Assert.Equal((5, DiggingDoor, rocks), (Stones.GetNb(), Level.state, Level.RocksOnWall));

        StartAgain(TimeSpan.FromSeconds(5));
        Game.Step();
        Assert.Equal(WaitingForDescend, Level.state);

        ComeBack();
        Game.TapMiner();
        Game.Run(0.3);
        ComeBack(); // on the way down
        Assert.Equal((1, Digging, 4, 3, 5), (Mine.level, Level.state, Level.GoldOnWall, Gold, Stones.GetNb()));
        Assert.Equal((60, Model.Bees), (Level.diggingDoorCost, Level.diggingDoorCostModel));
    }

    [Fact]
    public void What_pays_and_what_descends_goes_on_while_the_child_is_elsewhere()
    {
        Stones.SetNb(30);
        Game.GatherGold(3);
        Game.TapMiner();
        GoTo(StageChoice.Apple);
        Game.Run(5);
        GoTo(StageChoice.Gold);
        Assert.Equal(WaitingForDescend, Level.state);

        Game.Tap(Level.openDoor);
        GoTo(StageChoice.Apple);
        GoTo(StageChoice.Gold);
        Assert.Equal((20f, 1), (Mine.Owner.Position.Y, Mine.level));
        Assert.Equal([Model.Gold, Model.Bees], Counters);
        Assert.Equal(4, Game.GatherGold(4));
    }

    [Theory]
    [InlineData("{}", 0)] // from before there was a mine
    [InlineData("""{ "level": 7, "state": 5, "nbGold": 0, "nbRocks": 0 }""", 7)]
    [InlineData("""{ "level": 0, "state": 0, "nbGold": 0, "nbRocks": 0 }""", 0)]
    public void A_record_without_a_level_to_restore_gives_a_fresh_one(string record, int level)
    {
        StartAgain(spoil: stages =>
        {
            if (record == "{}")
                stages["GoldStage"] = new JObject();
            else
                ((JObject)stages["GoldStage"]!).Merge(JObject.Parse(record));
        });

        Assert.Equal((level, Digging, level + 3), (Mine.level, Level.state, Level.GoldOnWall));
        Assert.DoesNotContain(Game.Lines, static line => line.Level != LogLevel.Info);
    }

    void PayAndWait()
    {
        Game.TapMiner();
        Game.RunUntil(static () => Level.state == WaitingForDescend, atMost: 25);
    }

    void ComeBack()
    {
        StartAgain();
        Game.Run(1);
        Assert.Equal(-1, Mine.currentSubStage);
        Game.EnterMine();
    }
}
