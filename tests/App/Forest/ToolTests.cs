using System.Numerics;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The packer and the accountant in the real forest.</summary>
public sealed class ToolTests : ForestGame
{
    static ApplePacker Packer => AppleToolManager.Inst!.m_Packer!;
    static Accountant Accountant => AppleToolManager.Inst!.m_Accountant!;
    static BkCounter Coins => BkCounterMgr.Of(Model.Coin);

    static void Open(GeneratorBase generator)
    {
        generator.m_Logic.m_State = State.Opened;
        generator.ShowStateVisual();
    }

    void Pick(int apples)
    {
        for (var i = 0; i < apples; i++)
            Game.Tap(RipeApple().Owner);
    }

    void WalkToAccountant()
    {
        Stage.Focus(new(25, 0, -20));
        Game.Step(3);
    }

    /// <summary>He is there and rested, five apples are ripe, and the child owns so many.</summary>
    void HireAccountant(int apples)
    {
        Open(Accountant);
        Counter.SetNb(apples);
        Game.Run(16);
    }

    void TapAccountant() => Game.Tap(Accountant.Owner.Position + 2 * Vector3.UnitY);

    [Fact]
    public void The_packer_is_offered_with_the_constellation_of_four_and_is_built_while_the_child_is_on_the_map()
    {
        DiamondProgressionManager.Inst!.level = 1;
        Game.Step(2);
        Assert.False(Packer.Owner.Active);

        DiamondProgressionManager.Inst.level = 2;
        Game.Step();
        ScTreasure.Inst!.BeeSwarmManager!.logicEnabled = false; // they come with this level too, and would take the tap
        Coins.SetNb(Packer.m_Logic.m_Cost + 1);
        Game.Step(3);
        Game.Tap(Packer.m_CostBubble!.Owner);
        Game.Run(1.5);
        Assert.Equal((State.Constructing, 1), (Packer.m_Logic.m_State, Coins.GetNb()));

        Run.GoToMap();
        Game.Run(30);
        Assert.Equal(State.InBox, Packer.m_Logic.m_State);
    }

    [Fact]
    public void Presents_open_to_a_tap_that_slips()
    {
        foreach (var present in (GeneratorBase[])[Packer, Trees[1]])
        {
            present.m_Logic.m_State = State.InBox;
            present.ShowStateVisual();
            var bow = Child.Middle(present.m_GOInBox!);

            Game.Drag(bow, bow + 0.7f * Vector3.UnitY);

            Assert.Equal(State.Opened, present.m_Logic.m_State);
        }
    }

    [Fact]
    public void Ten_picked_apples_become_one_basket_that_is_gathered_as_a_ten()
    {
        Open(Packer);
        Pick(9);
        Game.Run(1.1);
        Assert.Equal(9, Packer.m_LItem.Select(static apple => apple.GetLocalPos()).Distinct().Count());

        Pick(2);
        Game.Run(3);
        var ten = Assert.Single(Game.World.Scenes.FindAll<AppleItem>(), static apple => apple.m_State == AppleItem.State.Falling);
        Game.Tap(ten.Owner);

        Assert.Equal((10, 1, 1), (Counter.GetTotalUnknown(), Counter.GetNbUnknownInColumn(1), Packer.m_LItem.Count));
    }

    [Fact]
    public void The_packer_comes_back_with_its_apples_also_those_that_were_flying_in()
    {
        Open(Packer);
        Pick(6);
        Game.Run(1.1);
        Pick(1);

        StartAgain();
        Game.Run(1.1);

        Assert.Equal((true, 7), (Packer.m_GOOpened!.IsActiveInScene, Packer.m_LItem.Count));
    }

    [Fact]
    public void A_basket_of_ten_that_was_left_lying_is_still_there_after_a_new_start()
    {
        Open(Packer);
        Pick(11);
        Game.Run(3);

        StartAgain();
        Game.Run(3);
        Game.Tap(Assert.Single(Packer.LyingTens).Owner);
        StartAgain();

        Assert.Equal((10, 1, 0), (Counter.GetTotalUnknown(), Packer.Quantity, Packer.LyingTens.Count()));
    }

    [Theory]
    [InlineData(0, 5)]
    [InlineData(1.6, 0)]
    public void The_accountant_keeps_his_price_only_once_he_has_done_his_work(double secondsUntilClosing, int applesKept)
    {
        HireAccountant(apples: 5);
        Accountant.StartActionAccountant();
        Game.Run(secondsUntilClosing);

        StartAgain();

        Assert.Equal((applesKept, 5 - applesKept), (Counter.GetNb(), Counter.GetTotalUnknown()));
    }

    [Fact]
    public void The_accountant_is_for_sale_with_the_sixth_tree_and_stays_once_he_is_paid()
    {
        Trees[..5].ForEach(Open);
        WalkToAccountant();
        Assert.False(Accountant.Owner.Active);

        Open(Trees[5]);
        Coins.SetNb(Accountant.m_Logic.m_Cost);
        Game.Step(3);
        Game.Tap(Accountant.m_CostBubble!.Owner);
        StartAgain(); // while the coins fly

        Assert.Equal((State.Opened, true, 0), (Accountant.m_Logic.m_State, Accountant.m_GOOpened!.IsActiveInScene, Coins.GetNb()));
    }

    [Fact]
    public void The_accountant_calls_in_trees_and_packer_for_one_price_and_opens_the_basket_for_apples()
    {
        Open(Packer);
        Pick(3);
        HireAccountant(apples: 12);
        BkBasket.Inst!.SetCurrentModel(Model.Coin);
        WalkToAccountant();

        TapAccountant();
        TapAccountant();
        Game.RunUntil(static () => BkBasket.Inst.m_IsOpen, atMost: 3);

        Assert.Equal((7, 8, 0), (Counter.GetNb(), Counter.GetTotalUnknown(), Packer.Quantity));
        Assert.Same(Counter, BkBasket.Inst.GetCurrentCounter());
    }

    [Fact]
    public void The_accountant_leaves_what_lies_in_the_grass_to_the_child()
    {
        Pick(2);
        HireAccountant(apples: 5);

        Accountant.StartActionAccountant();
        Game.Run(2);

        Assert.Equal(5, Counter.GetTotalUnknown());
    }

    [Fact]
    public void Whoever_leaves_with_a_finger_still_on_the_accountant_hires_nobody_and_finds_the_map_open()
    {
        HireAccountant(apples: 5);
        WalkToAccountant();

        Game.Finger = 1;
        Game.Press(Accountant.Owner.Position + 2 * Vector3.UnitY);
        Transition.GoTo(StageChoice.Map); // by another finger
        Game.Release();

        Assert.Equal((5, false), (Counter.GetNb(), BkBasket.Inst!.IsOpenOrAskedToOpen()));
    }

    [Fact]
    public void Whoever_leaves_before_the_accountant_opens_the_basket_finds_the_map_open_and_the_sum_in_the_forest()
    {
        HireAccountant(apples: 5);
        WalkToAccountant();
        TapAccountant();
        Game.Run(2.6); // a moment later the basket would open

        GoTo(StageChoice.Map);
        Assert.False(BkBasket.Inst!.m_IsOpen);

        GoTo(StageChoice.Apple);
        Game.RunUntil(static () => BkBasket.Inst.m_IsOpen, atMost: 0.1);
    }

    [Fact]
    public void An_apple_that_the_child_picks_before_its_turn_is_left_to_the_child()
    {
        Open(Packer);
        HireAccountant(apples: 5);

        Accountant.StartActionAccountant();
        Trees[0].GetLItemToCollect()[0].OnTouchDown();
        Game.Run(2);

        Assert.Equal((4, 1), (Counter.GetTotalUnknown(), Packer.m_LItem.Count));
    }

    [Fact]
    public void A_game_closed_as_an_apple_is_called_in_has_it_in_the_counter_and_no_longer_on_the_tree()
    {
        HireAccountant(apples: 5);
        Accountant.StartActionAccountant();
        Game.RunUntil(static () => Counter.GetTotalUnknown() > 0);

        StartAgain();

        Assert.Equal(5, Counter.GetTotalUnknown() + Trees[0].CountItemToCollect());
    }

    [Theory]
    [InlineData(4, true, false)]
    [InlineData(5, false, false)]
    [InlineData(5, true, true)]
    public void The_accountant_takes_nothing_from_the_poor_nor_for_bare_trees_nor_while_the_basket_is_busy(int apples, bool treesBear, bool basketIsAsked)
    {
        HireAccountant(apples);
        if (!treesBear)
            Pick(5);
        if (basketIsAsked)
            BkBasket.Inst!.AskToOpen();
        WalkToAccountant();

        TapAccountant();

        Assert.Equal((apples, treesBear), (Counter.GetNb(), Accountant.m_Bubble!.Owner.Active));
    }
}
