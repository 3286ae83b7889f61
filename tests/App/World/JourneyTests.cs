using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Tests.Child;
using State = Quillfen.Tallyvale.DiamondProgressionManager.State;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The chain of diamonds, from the first apple to the finale.</summary>
public sealed class JourneyTests
{
    static IEnumerable<StageChoice> OpenAreas => Map.SubStages.Where(static area => area.stage.Active).Select(static area => area.StageChoice).Order();

    [Fact]
    public void A_new_child_opens_the_desert_however_often_the_window_is_closed()
    {
        using var child = new Child();
        var (random, won) = (new Random(15), 0);

        child.PlayInSittings(static () => Progress.level == 1, Step, sitting: () => 5 + 45 * random.NextDouble());
        child.GoTo(StageChoice.Map);

        Assert.InRange(child.Restarts, 8, 99);
        Assert.Equal([StageChoice.Apple, StageChoice.Stone, StageChoice.Diamond], OpenAreas);
        child.GoTo(StageChoice.Diamond);
        Assert.Same(Progress.levels[1].deals[0], Cave.deal);
        Assert.Equal(0, Owns(Model.Diamond));
        child.AssertNoComplaint();

        void Step()
        {
            Assert.InRange(Diamonds, won, won + 2); // a newcomer may be led to one on the way to another
            won = Diamonds;
            child.WinDiamond();
        }
    }

    [Theory]
    [InlineData(0, StageChoice.Stone)]
    [InlineData(1, StageChoice.Fish)]
    [InlineData(2, StageChoice.Bee)]
    [InlineData(3, StageChoice.Gold)]
    [InlineData(4, StageChoice.Casino)]
    public void The_last_diamond_of_a_level_opens_the_next_place_before_the_childs_eyes(int level, StageChoice place)
    {
        var price = PriceOf(level, 5 - level);
        using var child = At(level, achieved: 5 - level, (price.m_ModelNameCost, price.m_Cost + 1));
        var parents = new Parents();
        var (area, music) = (Map.GetSubStage(place)!, Inst!.MapMusicManager!);
        child.PayForDiamond();
        child.TakeDiamond();

        child.Game.RunUntil(() => area.Gate!.State == MapGate.GateState.Shine, atMost: 25);
        Assert.Equal((StageChoice.Map, true, false), (Shown, area.Gate!.gate.IsInView, area.stage.Active));
        Assert.Equal(0, music.GetMusic(StageChoice.Diamond)?.Volume ?? 0);
        Assert.Empty(Map.Owner.GetAllBelow<MarketBubble>());
        child.Watch();

        Assert.Equal((true, 1f, false), (area.stage.Active, area.foreground!.Alpha, area.Gate.Owner.Active));
        Assert.Equal((false, level >= 1), (music.shutDownMusic, Inst.BeeSwarmManager!.logicEnabled));
        Assert.Equal(3 + level, OpenAreas.Count());
        var saved = ProfileContextManager.Instance!.ProfileStatusManager!.Status.m_DataDiamondManager;
        Assert.Equal((level + 1, 0, State.WaitForDeal, 1), (saved.level, saved.achieved, saved.state, Owns(price.m_ModelNameCost)));
        child.GoTo(StageChoice.Diamond);
        Assert.Equal(5 - level, Assert.Single(Cave.Owner.GetAllBelow<DiamondConstellation>()).diamonds.Count);
        Assert.Equal(level + 1, Cave.Owner.GetAllBelow<StarConstellation>().Count);
        Assert.Same(Progress.levels[level + 1].deals[0], Cave.deal);
        Assert.Equal([$"constellation_{level + 1}"], parents.Milestones);
        child.AssertNoComplaint();
    }

    [Fact]
    public void The_last_diamond_of_all_brings_the_feast_and_one_coin_brings_it_again()
    {
        using var child = At(level: 5, achieved: 0, (Model.Coin, PriceOf(5, 0).m_Cost + 2));

        for (var coins = 2; coins >= 1; coins--)
        {
            var parents = new Parents();
            child.PayForDiamond();
            child.TakeDiamond();
            child.Game.RunUntil(() => child.Game.World.Scenes.FindAll<AudioSource>().Exists(static source => source.Clip?.Name == "Mirth - PARTY"), atMost: 20);
            child.Game.Run(2);
            Assert.True(Cave.m_GOTheEnd.Active && Cave.Owner.Child("DiamondDecor/Fireworks").Active);
            child.Watch();
            Assert.True(ButGoToMap.IsVisible);
            Assert.Equal(coins == 2 ? ["constellation_6", "finale"] : [], parents.Milestones);

            child.StartAgain();
            Assert.Equal((coins, true, 5), (Owns(Model.Coin), Cave.m_GOTheEnd.Active, Progress.level));
            Assert.Equal((1, Model.Coin, 6), (Cave.deal!.m_Cost, Cave.deal.m_ModelNameCost, Cave.Owner.GetAllBelow<StarConstellation>().Count));
        }
    }

    /// <summary>From the closing of the basket: the diamond appears, flies and lights up, the clouds come, the gate shines and goes.</summary>
    public static MatrixTheoryData<double, bool> Moments => new([0, 0.8, 1.3, 2.5, 5, 10, 12.5, 16, 19.5], [false, true]);

    [Theory, MemberData(nameof(Moments))]
    public void No_moment_of_leaving_or_closing_loses_a_diamond_or_gives_a_second(double seconds, bool closes)
    {
        using var child = At(level: 0, achieved: 5, (Model.Apple, PriceOf(0, 5).m_Cost));
        child.PayForDiamond();
        for (var end = Clock.Time + seconds; Clock.Time < end; child.Game.Step())
            if (Cave.OffersDiamond)
                child.TakeDiamond();

        if (closes)
            child.StartAgain();
        else
            Inst!.SetCurrentStage(StageChoice.Apple);
        child.Watch();
        if (Progress.level == 0)
            child.WinDiamond();

        child.GoTo(StageChoice.Map);
        Assert.Equal((1, 0, 0), (Progress.level, Progress.achieved, Owns(Model.Apple)));
        Assert.Equal((true, false), (Map.GetSubStage(StageChoice.Stone)!.stage.Active, Map.GetSubStage(StageChoice.Stone)!.Gate!.polygon.IsInView));
        Assert.False(Inst!.MapProgressionManager!.IsAnimating || Inst.MapMusicManager!.shutDownMusic);
        child.GoTo(StageChoice.Diamond);
        Assert.Equal((true, true, 5f), (Cave.BubbleDeal!.Owner.Active, ButGoToMap.IsVisible, Camera.Main.HalfHeight));
        child.AssertNoComplaint();
    }

    [Fact]
    public void A_game_saved_before_there_was_a_cave_goes_on_to_its_first_diamond()
    {
        using var child = new Child();
        var kept = Newtonsoft.Json.Linq.JObject.Parse(RichGame.Kept("forest.json"))["_data"]!["Status"]!;

        child.StartAgain(change: status => status.Replace(kept));
        child.WinDiamond();

        Assert.Equal(1, Diamonds);
        child.AssertNoComplaint();
    }
}
