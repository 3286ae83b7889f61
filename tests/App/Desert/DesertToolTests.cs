using System.Numerics;
using Quillfen.Tallyvale.Core;
using static Quillfen.Tallyvale.GeneratorBase;
using static Quillfen.Tallyvale.Tests.DesertSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The packer and the accountant in the real desert.</summary>
public sealed class DesertToolTests : DesertGame
{
    static Accountant Accountant => Desert.m_ToolMgr.m_Accountant!;
    static BkCounter Coins => BkCounterMgr.Of(Model.Coin);
    static BkCounter Fish => BkCounterMgr.Of(Model.Fish);

    static void Open(GeneratorBase tool)
    {
        tool.m_Logic.m_State = State.Opened;
        tool.ShowStateVisual();
    }

    static float OnScreen(GeneratorBase tool) => tool.Owner.Position.X - 5 * (Desert.GetCurrentMiniScene().Middle - ViewX) - ViewX;

    void HireAndPayAccountant()
    {
        Open(Accountant);
        Fish.SetNb(3);
        Game.Run(16);
        Game.Tap(Accountant.m_Bubble!.Owner);
    }

    [Fact]
    public void The_packer_is_for_sale_from_the_second_stretch_on_and_is_built_while_the_game_is_closed()
    {
        Assert.False(Packer.Owner.Active);
        Counter.SetNb(50);
        Coins.SetNb(Packer.m_Logic.m_Cost + 1);
        BreakAllRocks();
        Game.FeedTortoise();

        Game.Tap(Packer.m_CostBubble!.Owner);
        StartAgain(away: TimeSpan.FromSeconds(31));

        Assert.Equal((State.InBox, 1, State.Closed), (Packer.m_Logic.m_State, Coins.GetNb(), Accountant.m_Logic.m_State));
    }

    [Fact]
    public void The_accountant_is_for_sale_from_the_constellation_of_four_on_and_stays_once_he_is_paid()
    {
        DiamondProgressionManager.Inst!.level = 2;
        Game.Step();
        ScTreasure.Inst!.BeeSwarmManager!.logicEnabled = false; // they come with this level too, and would take the tap
        Coins.SetNb(Accountant.m_Logic.m_Cost);
        Desert.EnterStage();
        Game.Step(3);

        Game.Tap(Accountant.m_CostBubble!.Owner);
        Restart(); // while the coins fly

        Assert.Equal((true, 0, true), (Accountant.m_GOOpened!.IsActiveInScene, Coins.GetNb(), Fish.m_IsVisible));
    }

    [Fact]
    public void Both_come_along_to_a_new_stretch_and_after_a_restart_and_stand_behind_the_rocks()
    {
        RestartIn(9, 1);
        GeneratorBase[] tools = [Packer, Accountant];
        Array.ForEach(tools, Open);
        var places = Array.ConvertAll(tools, OnScreen);
        Counter.SetNb(50);

        BreakAllRocks();
        Game.FeedTortoise();
        AssertTheyAreThere();
        Restart();
        AssertTheyAreThere();

        void AssertTheyAreThere() => Assert.All(places.Zip<float, GeneratorBase>([Packer, Accountant]), static pair =>
        {
            Assert.InRange(pair.First, -4, 4);
            Assert.Equal(pair.First, OnScreen(pair.Second), 0.01f);
            Assert.All(Rocks, rock => Assert.True(rock.Owner.Position.Z < pair.Second.Owner.Position.Z - 0.2f));
        });
    }

    [Theory]
    [InlineData(30, 3, 1, 1)]
    [InlineData(2, 1, 25, 1)]
    [InlineData(5, 4, 3, 2)]
    public void Rocks_stand_in_no_heap_and_no_great_one_before_a_helper(params int[] sizes)
    {
        RestartIn(2, sizes);

        var row = Rocks.Select(static rock => rock.Owner.Position.X).Order().ToList();
        Assert.All(row.Zip(row.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 1));
        Assert.All(Rocks.Where(static rock => rock.m_Logic.m_MaxItem > 20), static rock =>
            Assert.True(rock.Owner.Position.X > Math.Max(Packer.Owner.Position.X, Accountant.Owner.Position.X) + 2));
    }

    [Fact]
    public void Stones_go_straight_into_the_packer_and_no_restart_multiplies_them()
    {
        Open(Packer);
        BreakAllRocks();
        Assert.Equal((4, 10), (Packer.m_LItem.Count, Assert.Single(LyingStones).m_Value));

        Restart();
        Restart();
        Game.PickUpStone();

        Assert.Equal((14, 1), (AllStones, Stones.GetNbUnknownInColumn(1)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void For_one_fish_the_accountant_breaks_every_rock_gathers_all_stones_and_opens_the_basket(bool withPacker)
    {
        RestartIn(9, 28, 5);
        if (withPacker)
            Open(Packer);

        HireAndPayAccountant();
        Game.Run(6);
        Assert.True(BkBasket.Inst!.IsOpenOrAskedToOpen()); // nothing else begins meanwhile
        Assert.All(Rocks[0].fissures, static crack => Assert.True(Rocks[0].rock.Bounds.Contains(crack.Position.AsVector2())));
        Game.RunUntil(static () => BkBasket.Inst.m_IsOpen);

        Assert.Equal((2, 33), (Fish.GetNb(), Stones.GetTotalUnknown()));
        Assert.Same(Stones, BkBasket.Inst.GetCurrentCounter());
    }

    [Fact]
    public void The_accountant_gathers_the_stones_of_this_stretch_alone()
    {
        Counter.SetNb(50);
        BreakAllRocks();
        Game.FeedTortoise();

        HireAndPayAccountant();
        Game.RunUntil(static () => BkBasket.Inst!.m_IsOpen);

        Assert.Equal((14, 14), (Stones.GetTotalUnknown(), LyingStones.Count));
    }

    [Fact]
    public void The_accountant_offers_himself_only_while_he_has_something_to_gather()
    {
        Open(Packer);
        Open(Accountant);
        Fish.SetNb(3);
        Game.Run(16);
        AssertOffered(true, "a whole rock");
        BreakAllRocks();
        AssertOffered(true, "a ten on the ground and stones in the packer");
        while (Game.PickUpStone())
            Game.Run(1);
        AssertOffered(true, "stones in the packer");
        foreach (var stone in Packer.m_LItem.ToList())
            stone.Owner.DestroyNow();
        Packer.m_LItem.Clear();

        AssertOffered(false, "nothing");
        Game.Tap(Accountant.Owner.Position + 2 * Vector3.UnitY);
        Assert.Equal((3, false), (Fish.GetNb(), BkBasket.Inst!.IsOpenOrAskedToOpen()));

        Packer.m_Logic.m_State = State.Closed;
        Desert.GetCurrentMiniScene().m_LGenerator[0].GenerateOneItem(0);
        AssertOffered(true, "a stone on the ground");

        void AssertOffered(bool expected, string work)
        {
            Game.Run(1);
            Assert.True(Accountant.m_Bubble!.Owner.Active == expected, $"There is {work}.");
        }
    }

    [Theory]
    [InlineData(0.5, 3)]
    [InlineData(2.6, 3)]
    [InlineData(4.2, 2)]
    public void A_game_closed_while_the_accountant_works_keeps_every_stone_and_the_fish_until_he_is_done(double seconds, int fishKept)
    {
        HireAndPayAccountant();
        Game.Run(seconds);

        Restart();

        Assert.Equal((14, fishKept), (AllStones, Fish.GetNb()));
    }
}
