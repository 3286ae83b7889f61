using Newtonsoft.Json.Linq;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

public sealed class ForestSavingTests : ForestGame
{
    static List<(AppleItem.State, TimeSpan)> Ages => [.. Apples().Select(static apple => (apple.m_State, apple.m_StateLength))];

    static List<(State, int, Model, int, float)> Offers => [.. Trees.Select(static tree => tree.m_Logic)
        .Select(static tree => (tree.m_State, tree.m_Cost, tree.m_CostModelName, tree.m_MaxItem, tree.m_AppleGrowingDelay))];

    static JArray SavedTrees(JObject stages) => (JArray)stages["AppleStage"]!["m_DataGeneratorMgr"]!["m_LDataGenerator"]!;

    [Theory]
    [InlineData(StageChoice.Apple)]
    [InlineData(StageChoice.Map)]
    public void After_a_night_the_same_apples_hang_at_the_same_ages(StageChoice leftFrom)
    {
        Counter.SetNb(7);
        Trees[3].m_Logic.m_Cost = 33; // what is saved holds, whatever the table says
        Game.Tap(FallenApple().Owner);
        Game.Tap(RipeApple().Owner);
        GoTo(leftFrom);
        var (ages, offers) = (Ages, Offers);
        Assert.Equal([AppleItem.State.Growing, AppleItem.State.OnTree], ages.Select(static age => age.Item1).Distinct().Order());

        StartAgain(TimeSpan.FromHours(12));

        Assert.Equal(ages, Ages);
        Assert.Equal(offers, Offers);
        Assert.Equal((leftFrom, 7, 1), (Inst!.GetCurrentStage(), Counter.GetNb(), Counter.GetTotalUnknown()));
        Assert.Equal(5, Game.World.Scenes.FindAll<AppleItem>(includeInactive: true).Count); // what lay on the ground is gone
        Assert.True(TutoManager.Instance!.m_TutoClicPosition_AppleOnFloor!.GetUnderstood());
        GoTo(StageChoice.Apple);
        Assert.All(Apples(), static apple => Assert.Equal(apple.m_State == AppleItem.State.OnTree, apple.m_SpriteApple.IsInView));
        Assert.NotNull(Trees[1].m_CostBubble);
    }

    [Fact]
    public void A_way_through_the_menu_keeps_the_forest()
    {
        Game.Tap(FallenApple().Owner);
        Buy();
        Game.Run(2);
        Run.GoToMap();
        Run.GoToMenu();
        Game.Run(60);
        Run.Play();
        Assert.Equal((40, 1, State.InBox), (Counter.GetNb(), Counter.GetTotalUnknown(), Trees[1].m_Logic.m_State));
    }

    [Theory]
    [InlineData(0, 30, State.Constructing)] // closed while the price still flies
    [InlineData(0, 61, State.InBox)]
    [InlineData(35, 30, State.InBox)]
    [InlineData(5, 3 * 3600, State.InBox)]
    public void A_paid_tree_is_planted_while_the_game_is_closed(double played, double away, State found)
    {
        Game.Run(100); // the time for which it was on offer is no planting time
        Buy();
        Game.Run(played);
        StartAgain(TimeSpan.FromSeconds(away));
        Assert.Equal((40, found, State.Closed), (Counter.GetNb(), Trees[1].m_Logic.m_State, Trees[2].m_Logic.m_State));
    }

    [Fact]
    public void A_game_closed_just_after_a_pick_keeps_the_other_apples_and_is_recorded_again()
    {
        FallenApple();
        var ages = Ages;
        var picked = Apples()[0];
        Game.Press(picked.Owner.Position);
        Assert.Equal(4, Trees[0].m_Logic.m_AppleTicks.Count);

        StartAgain();
        Assert.Equal(ages[1..].Select(static age => age.Item1), Ages[..4].Select(static age => age.Item1));
        Game.Step();
        Assert.Equal(5, Trees[0].m_Logic.m_AppleTicks.Count);
    }

    [Theory]
    [InlineData("AppleStage.$type", "\"Quillfen.Tallyvale.PersistantData_FishStage, Quillfen.Tallyvale\"")]
    [InlineData("AppleStage.m_DataGeneratorMgr", "null")]
    [InlineData("AppleStage.m_DataGeneratorMgr.m_LDataGenerator[0].m_AppleTicks", "null")]
    public void A_forest_that_cannot_be_read_and_has_no_good_copy_is_kept_aside_and_the_child_plays_on_in_a_new_one(string place, string damage)
    {
        var price = Price;
        Counter.SetNb(7);
        StartAgain(fault: "import of AppleStage", spoil: stages => stages.SelectToken(place)!.Replace(JToken.Parse(damage)));
        var unread = File.ReadAllText(SavedFile);

        Game.Tap(FallenApple().Owner);
        StartAgain();

        Assert.Equal((7, 1, State.Buyable, price), (Counter.GetNb(), Counter.GetTotalUnknown(), Trees[1].m_Logic.m_State, Price));
        Assert.Equal(unread, File.ReadAllText(SavedFile + ".damaged"));
        Assert.False(File.Exists(SavedFile + ".damaged2"));
    }

    [Theory]
    [InlineData("null")]
    [InlineData("[]")]
    public void A_counter_that_has_lost_its_columns_keeps_its_numbers_and_goes_on_gathering(string damage)
    {
        Counter.SetNb(7);
        Counter.AddNbUnknown(3, 0);
        StartAgain(spoil: stages => stages.Root.SelectToken("$..m_LDataCounter.Apple.m_ANbUnknownPerColumn")!.Replace(JToken.Parse(damage)));
        Game.Tap(FallenApple().Owner);
        Assert.Equal((7, 4), (Counter.GetNb(), Counter.GetTotalUnknown()));
    }

    [Fact]
    public void A_game_saved_before_there_were_trees_begins_with_those_of_the_table_and_no_complaint()
    {
        var offers = Offers;
        StartAgain(spoil: static stages => SavedTrees(stages).Clear());
        Game.Step(2); // the diamonds count again
        Assert.Equal(offers, Offers);
    }

    [Fact]
    public void A_tree_that_the_saved_game_does_not_know_is_as_in_the_table_and_one_that_is_gone_is_forgotten()
    {
        StartAgain(fault: "is null for key Tree0", spoil: static stages => SavedTrees(stages)[0]["m_Key"] = "Felled");
        Assert.Equal(5, Apples().Count);

        StartAgain();
        Assert.DoesNotContain("Felled", File.ReadAllText(SavedFile), StringComparison.Ordinal);
    }
}
