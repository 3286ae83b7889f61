using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.BkTrayChest;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The hand, the machines and the locks of the chests.</summary>
public sealed class HandTests : BasketGame
{
    [Fact]
    public void Items_stay_in_their_column_wherever_they_are_let_go()
    {
        Open(23, 4);

        Child.Gather(0, 3);
        Child.Move(Loose(1).First().GetPos());
        Child.Drop(Trays[1, 1].trayObject.Position);

        Assert.Equal((7, 2), (Loose(0).Count(), Loose(1).Count()));
        Assert.All(Loose(0), static item => Assert.True(item.GetPos().X >= Trays[0, 0].GetGlobalInternMin().X));
    }

    [Fact]
    public void The_hand_takes_what_makes_ten_with_the_machine_and_can_take_that_back()
    {
        Open(3, 14);
        Game.Press(Trays[0, 0].trayObject.Position);
        Child.Gather(0, 3);
        Child.Drop(Machine(0).GetPos());
        Assert.Equal([3], Voice.Spoken);

        Child.Gather(0);
        Assert.Equal((7, "7"), (Hand.CountItemInHand(), Hand.m_BubbleInHand!.m_TextNum1!.Text));
        Child.Drop(Trays[0, 1].trayObject.Position);

        Game.Press(Machine(0).GetPos());
        Assert.Equal((3, 0), (Hand.CountItemInHand(), Machine(0).m_LItem.Count));
    }

    [Fact]
    public void A_finger_gathers_as_the_mouse_does_and_a_pause_drops_what_it_holds()
    {
        Open(0, 1);
        Game.World.Input.ReportTouch(4, TouchPhase.Began, Camera.Main.WorldToScreen(Loose(0).Single().GetPos()));
        Game.Step();
        Assert.Equal(1, Hand.CountItemInHand());

        Game.World.SetPaused(true);
        Game.World.SetPaused(false);
        Game.Step();

        Assert.Equal((0, 1), (Hand.CountItemInHand(), Loose(0).Count()));
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void A_machine_takes_what_comes_and_is_let_go_between_two_slow_frames(int? finger)
    {
        Open(0, 12);
        Game.Finger = finger;
        Child.Gather(0);

        Game.MoveTo(Machine(0).GetPos());
        Game.Release();

        Assert.Equal((0, 1), (Hand.CountItemInHand(), Trays.CountNbInColumn(1)));
    }

    [Fact]
    public void What_a_resting_finger_holds_stays_there_when_another_comes()
    {
        Open(1, 4);
        Game.Finger = 1;
        Child.Gather(0, 1);
        Child.Move(Trays[0, 0].trayObject.Position);
        Game.Run(2);

        Game.Finger = 2;
        Game.Press(Trays.GetChest(0).trayObject.Position);
        Game.Run(1);

        Assert.Equal((0, 5), (Hand.CountItemInHand(), Loose(0).Count()));
    }

    [Fact]
    public void A_pack_counts_at_once_but_comes_out_only_after_the_one_is_traced_and_the_second_without()
    {
        Open(0, 25);
        Child.Gather(0);
        Assert.Null(Hand.m_BubbleInHand!.m_TextNum1); // the picture of a ten
        Child.Drop(Machine(0).GetPos());
        Game.Run(3);
        Assert.Equal((1, 0, false), (Trays.CountNbInColumn(1), Loose(1).Count(), Machine(0).m_IsOn));

        Child.Trace();
        Game.Run(0.5);
        Assert.Single(Loose(1));

        Child.Gather(0);
        Child.Drop(Machine(0).GetPos());
        Assert.Equal((2, false), (Loose(1).Count(), Basket.IsTracing));
    }

    [Fact]
    public void A_hand_without_limit_gets_back_what_is_more_than_ten()
    {
        Basket.m_PrefMgr.m_MaxInHand = BkPrefMgr.MaxInHand.NoLimit;
        Open(0, 13);

        Child.Gather(0, 13);
        Child.Drop(Machine(0).GetPos());

        Assert.Equal((3, 1, 0), (Loose(0).Count(), Trays.CountNbInColumn(1), Machine(0).m_LItem.Count));
    }

    [Fact]
    public void Chests_open_from_the_units_on_and_only_when_nothing_is_left_to_carry()
    {
        Open(27, 5);
        Assert.Equal([State.NotReady, State.NotReady], Chests());

        Child.Gather(0);
        Assert.Equal([State.NotReady, State.NotReady], Chests());
        Child.Drop(Machine(0).GetPos());

        Assert.Equal([State.Opened, State.Opened], Chests());
    }

    [Fact]
    public void Nothing_can_be_taken_out_of_a_chest_whose_digit_is_written()
    {
        Open(11, 2);
        Child.Gather(0);
        Child.Drop(Trays.GetChest(0).trayObject.Position);
        Child.Trace();

        Game.Drag(Trays[0, 1].trayObject.Position, Trays.GetChest(0).trayObject.Position);

        Assert.Equal(3, Trays.GetChest(0).itemManager.CountNbItem());
        Game.Press(Trays[0, 1].trayObject.Position);
        Child.Move(Trays.GetChest(0).trayObject.Position);
        Assert.Equal(0, Hand.CountItemInHand());
    }

    [Fact]
    public void With_the_help_for_carrying_a_chest_gives_everything_back_instead_of_taking_a_tenth_item()
    {
        Open(7, 4, guide: GuideMode.HelpCarry);
        Child.Gather(0, 7);
        Child.Drop(Trays.GetChest(0).trayObject.Position);
        Child.Gather(0);
        Child.Drop(Trays.GetChest(0).trayObject.Position);

        Assert.Equal((0, 11), (Trays.GetChest(0).itemManager.CountNbItem(), Trays[0, 1].itemManager.CountNbItem()));
    }

    [Fact]
    public void Each_held_item_covers_one_of_the_price_and_a_ten_is_shown_the_way_to_the_machine()
    {
        Open(52, -17);
        Child.Gather(0);
        foreach (var price in Loose(0, sign: -1).ToArray())
            Child.Move(price.GetPos());
        Game.Release();
        Assert.Equal((0, 5, 2), (Loose(0).Count(), Loose(0, sign: -1).Count(), Loose(0, sign: 0).Count()));
        Assert.False(Basket.m_ArrowToCarrySubstract.Active);

        Child.Gather(1, 3);
        Assert.True(Basket.m_ArrowToCarrySubstract.Active);
        Child.Drop(Machine(0).GetPos());

        // One ten is broken, however many were held.
        Assert.Equal((4, 5, false), (Loose(1).Count(), Trays.CountNbInColumn(0), Machine(0).m_IsOn));
    }

    [Fact]
    public void A_chest_that_is_ready_from_the_start_never_shuts()
    {
        Add(2, 3);

        for (var frame = 0; frame < 90; frame++)
        {
            Game.Step();
            Assert.Equal([State.Opened], Chests());
        }
    }

    [Fact]
    public void An_item_beside_a_machine_is_taken_unless_the_finger_traces_there()
    {
        Open(93_850, -1);
        var ten = Loose(1).First();
        ten.SetPos(Machine(0).GetPos() - new Vector3(0.6f, 0.6f, 0));
        Assert.Equal(Machine(0), Basket.GetLevel().m_TransfoMgr.FindTransfoInternal(ten.GetPos().X, ten.GetPos().Y));

        Game.Press(ten.GetPos());
        Assert.Contains(ten, Hand.m_LItem);
        Child.Drop(Machine(0).GetPos());

        Loose(1).First().SetPos(Machine(0).GetPos());
        Game.Press(Machine(0).GetPos() - new Vector3(0.05f, 0.1f, 0));
        Assert.Equal((true, 0), (Basket.IsTracing, Hand.CountItemInHand()));
    }

    [Theory]
    [InlineData(0.45f, 1, 1)]
    [InlineData(0.55f, 10, 0)]
    public void Between_two_open_machines_the_nearer_one_takes_what_the_hand_holds(float wayToTheRight, int tensLeft, int hundreds)
    {
        Game.World.Screen.Resize(960, 720);
        Apples.AddNbUnknown(2, 1);
        Open(1090, 15);
        Assert.True(Machine(0).m_IsOn && Machine(1).m_IsOn);

        Child.Gather(1);
        Child.Drop(Vector3.Lerp(Machine(1).GetPos(), Machine(0).GetPos(), wayToTheRight));

        Assert.Equal((tensLeft, hundreds), (Trays.CountNbInColumn(1), Trays.CountNbInColumn(2)));
    }

    [Fact]
    public void An_item_that_lies_on_a_pale_one_can_still_be_taken()
    {
        Open(2, -2);
        var (price, own) = (Loose(0, sign: -1).First(), Loose(0).First());
        Game.Press(own.GetPos());
        Hand.DoSubtract_OneItemSetToZero(price, Trays[0, 1]);
        var pale = Loose(0, sign: 0).Single();
        Child.Gather(0);
        var last = Hand.LetGo().Single();
        Game.Release();
        Hand.PlaceItemInTray(last, Trays[0, 1]);
        last.SetPos(pale.GetPos());

        Game.Press(last.GetPos());

        Assert.Equal([last], Hand.m_LItem);
    }

    [Fact]
    public void Without_guidance_a_subtraction_breaks_no_ten_that_it_does_not_need()
    {
        Open(59, -1, guide: GuideMode.NotGuided);

        Child.Gather(1, 1);
        Child.Drop(Machine(0).GetPos());

        Assert.Equal((5, 9), (Loose(1).Count(), Loose(0).Count()));
    }

    [Fact]
    public void Held_items_can_be_exchanged_without_a_machine_and_keep_their_worth()
    {
        Open(0, 12);
        Child.Gather(0);

        Hand.ChangeHandToSup(1);
        Assert.Equal((1, 10f, 1), (Hand.CountItemInHand(), Hand.CountValueInHand(), Hand.m_CurrentColumn));
        Hand.ChangeHandToInf(0);
        Assert.Equal((10, 10f, 0), (Hand.CountItemInHand(), Hand.CountValueInHand(), Hand.m_CurrentColumn));
    }

    [Fact]
    public void No_two_places_of_a_pattern_are_the_same()
    {
        for (var count = 1; count <= 10; count++)
        {
            AssertApart(count, place => BkHandFunc.PosInDice(place, count, 1));
            AssertApart(count, place => BkHandFunc.PosInWheel(place, count, 1));
            AssertApart(count, place => BkHandFunc.PosInFractal(place, count, 1).AsVector2());
            AssertApart(count, place => BkHandFunc.PosInFibonacciCluster(place, 1).AsVector2());
        }

        static void AssertApart(int count, Func<int, Vector2> place) =>
            Assert.Equal(count, Enumerable.Range(0, count).Select(i => Vector2.Round(20 * place(i))).Distinct().Count());
    }

    static State[] Chests() => [.. Trays.m_LTray.OfType<BkTrayChest>().Select(static chest => chest.m_State)];
}
