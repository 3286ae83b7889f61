using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

public sealed class TreePurchaseTests : ForestGame
{
    static GeneratorBase Second => Trees[1];

    static IEnumerable<string> Shown => Second.Owner.Children.Where(static part => part.IsActiveInScene && part.Name != "Clouds").Select(static part => part.Name);

    [Fact]
    public void A_tree_is_offered_paid_planted_and_unwrapped_and_the_next_comes_with_the_third_diamond()
    {
        Assert.Equal(["Buyable"], Shown);
        Buy();
        Assert.Equal(40, Counter.GetNb());
        Game.Run(0.3);
        Assert.Equal(9, Second.Owner.GetAllBelow<AppleItem>().Count);

        Game.RunUntil(static () => Second.m_Logic.m_State == State.Constructing);
        Game.Run(20.5);
        Assert.Equal(["Constructing", "Jauge"], Shown);
        Assert.Equal("40", Second.Owner.GetBelow<Gauge>()!.text!.Text);

        Game.Run(40);
        Assert.Equal(["InBox"], Shown);
        Assert.False(Trees[2].Owner.Active);

        TapSecondTree();
        Assert.Equal((State.Opened, State.Closed), (Second.m_Logic.m_State, Trees[2].m_Logic.m_State));
        Assert.Equal(["Opened"], Shown);
        Win(diamonds: 3);
        Assert.Equal((5, State.Buyable, State.Closed), (Second.CountItemToCollect(), Trees[2].m_Logic.m_State, Trees[3].m_Logic.m_State));
    }

    [Fact]
    public void A_pan_that_starts_on_the_pot_buys_nothing()
    {
        Counter.SetNb(Price);
        var view = Camera.Main.Owner.Position.X;

        Game.Drag(Pot, Pot - 2 * Vector3.UnitX);

        Assert.Equal((Price, true), (Counter.GetNb(), Camera.Main.Owner.Position.X > view));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void A_pan_that_lies_between_two_slow_frames_buys_nothing(int? finger)
    {
        Counter.SetNb(Price);
        Game.Finger = finger;

        Game.Press(Pot);
        Game.MoveTo(Pot - 2 * Vector3.UnitX);
        Game.Release();

        Assert.Equal(Price, Counter.GetNb());
    }

    [Fact]
    public void A_pan_with_two_fingers_that_starts_on_the_pot_buys_nothing_when_the_second_is_lifted()
    {
        Counter.SetNb(Price);

        Game.WithTwoFingers(() => Game.Press(Pot));
        Game.WithTwoFingers(() => Game.MoveTo(Pot - 2 * Vector3.UnitX));
        Game.Step();
        Game.WithTwoFingers(Game.Release);

        Assert.Equal(Price, Counter.GetNb());
    }

    [Fact]
    public void A_finger_that_lies_still_on_the_pot_while_another_pans_buys_nothing_when_it_is_lifted()
    {
        Counter.SetNb(Price);
        var place = Camera.Main.WorldToScreen(Pot);

        Game.WithTwoFingers(() => Game.Press(Pot));
        Game.Finger = 1;
        Game.MoveTo(Pot - 2 * Vector3.UnitX);
        Game.Release();
        Game.World.Input.ReportTouch(2, TouchPhase.Ended, place);
        Game.Step();

        Assert.Equal(Price, Counter.GetNb());
    }

    [Fact]
    public void Two_fingers_that_come_down_on_the_last_clouds_buy_nothing_once_these_are_gone()
    {
        Counter.SetNb(Price);
        GoTo(StageChoice.Map);
        Transition.GoTo(StageChoice.Apple);
        Game.RunUntil(static () => Transition.Inst!.m_TransNuage > 0.85f);

        Game.WithTwoFingers(() => Game.Press(Pot));
        Game.RunUntil(static () => !Transition.IsPlayingCloudsTransition);
        Game.WithTwoFingers(Game.Release);

        Assert.Equal(Price, Counter.GetNb());
    }

    [Fact]
    public void A_finger_that_stays_on_the_pot_while_another_leads_to_the_map_buys_nothing_there()
    {
        Counter.SetNb(Price);

        Game.Finger = 1;
        Game.Press(Pot);
        GoTo(StageChoice.Map);
        Game.Release();

        Assert.Equal(Price, Counter.GetNb());
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(0, true)]
    public void What_is_too_dear_is_pale_and_stays_for_sale(int missing, bool isSold)
    {
        var apples = Price - missing;
        Counter.SetNb(apples);
        Game.Run(3);
        Assert.Equal(isSold, Second.m_CostBubble!.m_DealIsPossible);
        Game.Tap(Second.m_CostBubble.Owner);
        TapSecondTree();
        Assert.Equal(isSold, Second.m_CostBubble.m_DealIsPossible); // also while the last apples fly to it
        Game.Run(2);
        Assert.Equal(isSold ? (0, State.Constructing) : (apples, State.Buyable), (Counter.GetNb(), Second.m_Logic.m_State));
    }

    [Fact]
    public void Taps_during_the_payment_neither_pay_again_nor_catch_a_paid_apple()
    {
        Buy();
        TapSecondTree();
        Game.Tap(Second.m_CostBubble!.Owner);
        Game.Run(0.3);
        var paid = Second.Owner.GetBelow<AppleItem>()!;
        Game.Tap(paid.Owner.Position + new Vector3(0, -0.1f, 0));
        Game.Run(2);
        Assert.Equal((40, 0, State.Constructing), (Counter.GetNb(), Counter.GetTotalUnknown(), Second.m_Logic.m_State));
    }

    [Fact]
    public void Whoever_taps_on_the_curtain_or_the_clouds_buys_nothing_behind_them()
    {
        Counter.SetNb(Price);

        StartAgain();
        TapSecondTree();
        Game.Load(SceneNames.MainMenu);
        Game.Run(1);
        Game.Tap(Game.World.Scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Play")!.Owner);
        Run.WaitForGame();
        while (Game.World.Scenes.Find<GOLoader>() != null)
            TapSecondTree();
        GoTo(StageChoice.Map);
        Transition.GoTo(StageChoice.Apple);
        Game.RunUntil(static () => Inst!.GetCurrentStage() == StageChoice.Apple);
        Game.Step();
        TapSecondTree();
        Game.Run(2);

        Assert.Equal((Price, State.Buyable), (Counter.GetNb(), Second.m_Logic.m_State));
    }

    [Fact]
    public void Nothing_is_bought_while_the_basket_slides_in_with_the_old_number()
    {
        Counter.AddNbUnknown(1, 0);
        Counter.SetNb(Price);
        Game.Run(1);
        Game.Tap(Counter.Owner);
        TapSecondTree();
        new Pupil(Game).Solve();
        Assert.Equal((Price + 1, State.Buyable), (Counter.GetNb(), Second.m_Logic.m_State));
    }

    [Fact]
    public void A_tree_is_planted_behind_the_map_from_the_moment_of_the_payment_on()
    {
        Buy();
        Inst!.SetCurrentStage(StageChoice.Map); // while the apples fly
        Game.Run(61);
        GoTo(StageChoice.Apple);
        Assert.Equal(["InBox"], Shown);
        Assert.Equal(40, Counter.GetNb());
        Assert.Empty(Second.Owner.GetAllBelow<AppleItem>(includeInactive: true));

        Second.StartStateOpened();
        Win(diamonds: 3);
        Inst.SetCurrentStage(StageChoice.Map);
        Game.Step();
        GoTo(StageChoice.Apple);
        Assert.Equal(5, Apples(1).Count(static apple => apple.m_SpriteApple.IsInView));
        Assert.NotNull(Trees[2].m_CostBubble);
    }

    [Fact]
    public void Twelve_trees_come_in_the_order_of_their_table_each_with_a_twig_for_every_apple()
    {
        StartAgain();
        Win(diamonds: 4);

        Assert.Equal(Enumerable.Range(0, 12).Select(static i => $"Tree{i}"), Trees.Select(static tree => tree.m_KeyNameForLD));
        foreach (var tree in Trees.Skip(1))
        {
            Assert.Same(tree, Trees.Find(static one => one.m_Logic.m_State == State.Buyable));
            Assert.Equal(Trees.IndexOf(tree) <= 4 ? Model.Apple : Model.Coin, tree.m_Logic.m_CostModelName);
            tree.StartStateOpened();
            Game.Step();
            Assert.InRange(tree.CountItemToCollect(), 5, tree.GetSources().Length);
        }
    }
}
