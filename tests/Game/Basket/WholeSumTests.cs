/*
 * Opens the board on a starting count and a signed second number, lets a simulated child work it
 * out, and checks what the counter then holds. The usual path is Open, sometimes a disturbance
 * through Game, Trays or Apples, then Child.Solve and the assertions. Open comes first because it
 * sets up the trays and goal values that the later steps read, while screen size and held touches
 * are arranged round it. Other tests leave the solving out and look at the layout, the opening
 * delay, or the choice between items and cards.
 */
using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

public sealed class WholeSumTests : BasketGame
{
    /// <summary>
    /// Crosses 15 sums with both modes, giving 30 cases to each theory that uses them. The sums
    /// include carries that ripple (999 + 1), a borrow through a zero (100 - 1), a result of zero
    /// (10 - 10) and one that gains a seventh digit (999,999 + 1).
    /// </summary>
    public static MatrixTheoryData<(int, int), VisuMode> Sums { get; } = new(
        [(0, 1), (0, 12), (27, 5), (57, 68), (9, 99), (999, 1), (10, 10), (305, 4702), (999_999, 1), (52, -17), (100, -1), (1003, -5), (10, -10), (110, -11), (7, -3)],
        [VisuMode.ShowElt, VisuMode.ShowCard]);

    [Theory]
    [MemberData(nameof(Sums))]
    public void Whoever_does_what_the_board_asks_gets_the_result_into_the_counter((int First, int Second) sum, VisuMode mode)
    {
        Open(sum.First, sum.Second, mode);

        Child.Solve();
        Child.WaitUntilClosed();

        // Both values are compared together: the total must be right, and nothing may remain
        // uncounted. A correct total alone would not show that the gathered items had been used
        // up.
        Assert.Equal((sum.First + sum.Second, 0), (Apples.GetNb(), Apples.GetTotalUnknown()));
        Assert.Empty(Voice.Sentences);
    }

    [Theory]
    [InlineData(57, 68, VisuMode.ShowElt)]
    [InlineData(57, 68, VisuMode.ShowCard)]
    [InlineData(52, -17, VisuMode.ShowElt)]
    [InlineData(52, -17, VisuMode.ShowCard)]
    public void A_finger_does_a_sum_beside_a_palm_that_trembles_on_the_board(int first, int second, VisuMode mode)
    {
        Open(first, second, mode);
        // Touch 0 belongs to the palm below, so the child has to work with touch 1.
        Game.Finger = 1;
        var palm = Camera.Main.WorldToScreen(Trays.GetChest(0).trayObject.Position);
        Game.World.Input.ReportTouch(0, TouchPhase.Began, palm);
        // Reports a move in every late frame while the child works. The offset is added to the
        // fixed starting point, not to the last position, so the palm trembles within 5 pixels
        // sideways and never wanders off.
        Game.Add(new("Palm") { new Watcher(() => Game.World.Input.ReportTouch(0, TouchPhase.Moved, palm + new Vector2(Chance.Between(-5f, 5), 0))) });
        // Half a second passes so that the palm is already resting on the board when the child
        // begins.
        Game.Run(0.5);

        Child.Solve();
        Child.WaitUntilClosed();

        Assert.Equal(first + second, Apples.GetNb());
        Assert.Empty(Voice.Sentences);
    }

    [Theory]
    [InlineData(57, 68, GuideMode.HelpCarry)]
    [InlineData(57, 68, GuideMode.NotGuided)]
    [InlineData(52, -17, GuideMode.NotGuided)]
    public void Without_guidance_no_chest_asks_for_its_digit_before_all_are_full(int first, int second, GuideMode guide)
    {
        Open(first, second, guide: guide);
        Assert.True(Trays.m_LTray.OfType<BkTrayChest>().All(static chest => chest.CanPutItemInside()) && Machine(0).m_IsOn);
        var askedEarly = false;
        // The |= keeps the flag set once the condition has held in a single frame. A check after
        // Solve would see just the final state and miss a chest that had asked too early.
        Game.Add(new("Watcher") { new Watcher(() => askedEarly |= Trays.GetChest(0).IsSettled && Loose(1).Any()) });

        Child.Solve();

        Assert.False(askedEarly);
        Assert.Equal(first + second, Apples.GetNb());
    }

    /// <summary>
    /// The result counts as well as the two numbers: 5 + 5 needs two columns for 10, and 999 + 1
    /// needs four. A negative number counts by its digits without the sign, so 7 - 12 has two
    /// columns, and zero still has one.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 1)]
    [InlineData(4, 5, 1)]
    [InlineData(5, 5, 2)]
    [InlineData(999, 1, 4)]
    [InlineData(7, -12, 2)]
    public void The_board_has_a_column_for_each_digit_of_its_largest_number(int first, int second, int columns)
    {
        Open(first, second);

        Assert.Equal(columns, Basket.GetNbCollumn());
    }

    [Theory]
    [InlineData(19, VisuMode.ShowElt, 19, 0)]
    [InlineData(119, VisuMode.ShowElt, 9, 1)]
    [InlineData(19, VisuMode.ShowCard, 9, 1)]
    public void Gathered_items_lie_as_they_were_gathered_unless_they_are_too_many_or_become_cards(int gathered, VisuMode mode, int units, int tens)
    {
        Open(0, gathered, mode);

        // The first index is the column and the second the row, here that of the gathered number.
        // As loose items 19 stays 19 in the units, while as cards it becomes 9 and 1. For 119 the
        // remaining hundred is not checked here.
        Assert.Equal((units, tens), (Trays[0, 1].itemManager.CountNbItem(), Trays[1, 1].itemManager.CountNbItem()));
    }

    [Fact]
    public void A_damaged_counter_whose_items_do_not_make_its_total_can_still_be_counted()
    {
        // Sets the total directly, with no items to match. After the 3 added next it stands at 15
        // while the items account for 3, and the count must still arrive at 15.
        Apples.m_Logic.m_TotalUnknown = 12;
        Add(0, 3);

        Child.Solve();

        Assert.Equal((15, 0), (Apples.GetNb(), Apples.GetTotalUnknown()));
    }

    [Theory]
    [InlineData(VisuMode.ShowElt)]
    [InlineData(VisuMode.ShowCard)]
    public void What_is_gathered_while_the_basket_is_open_changes_no_carry_and_waits_for_the_next_count(VisuMode mode)
    {
        Open(7, 5, mode);
        // Nine units and one ten make 19 uncounted. If the open board took them in, its units
        // would be 7 + 5 + 9 = 21 and carry two tens instead of one. They must still be there
        // afterwards, with 9 in column 0.
        Apples.AddNbUnknown(9, 0);
        Apples.AddNbUnknown(1, 1);

        Child.Solve();

        Assert.Equal((12, 19, 9), (Apples.GetNb(), Apples.GetTotalUnknown(), Apples.GetNbUnknownInColumn(0)));
    }

    [Theory]
    [InlineData(5)]
    [InlineData(-5)]
    public void What_is_spent_while_the_basket_is_open_does_not_come_back_with_the_result(int second)
    {
        Open(30, second);
        // Leaves 10 of the 30. The expected end is 15 or 5, so the board must change the counter
        // by the second number; writing its own result of 35 or 25 would bring the spent 20 back.
        Apples.AddNb(-20);

        Child.Solve();

        Assert.Equal(10 + second, Apples.GetNb());
    }

    [Theory]
    [MemberData(nameof(Sums))]
    public void Whatever_a_monkey_has_done_to_the_board_it_can_be_finished((int First, int Second) sum, VisuMode mode)
    {
        // The seed comes from the sum, so a failing case can be repeated with the same meddling.
        var monkey = new Monkey(Game, seed: sum.First + sum.Second);
        Open(sum.First, sum.Second, mode);

        for (var i = 0; i < 60; i++)
            monkey.Meddle();
        // Ends whatever grip the monkey still has before the child takes over the input.
        monkey.LetGo();
        Child.Solve();

        Assert.Equal((sum.First + sum.Second, 0), (Apples.GetNb(), Apples.GetTotalUnknown()));
    }

    [Fact]
    public void The_voice_says_each_answer_at_its_worth_and_then_the_whole_result()
    {
        Open(57, 68, VisuMode.ShowCard);

        Child.Solve();

        // Units give 7 + 8 = 15, spoken as the carry 10 and then 5. Tens give 5 + 6 + 1 = 12,
        // spoken as 100 and then 20. The whole result comes last.
        Assert.Equal([10, 5, 100, 20, 125], Voice.Spoken);
    }

    [Theory]
    [InlineData(100, -1, "99")]
    [InlineData(1003, -5, "998")]
    [InlineData(10, -10, "0")]
    [InlineData(57, 43, "100")]
    public void The_result_is_celebrated_as_a_number_is_written(int first, int second, string celebrated)
    {
        Open(first, second, VisuMode.ShowCard);
        // Steps on until just the last answer is open, so that the test itself can write it and
        // time what follows.
        while (Basket.m_CurrentOrderForWritting < Basket.m_LTrayOrderForWriting.Count - 1)
            Child.TakeStep();
        var last = Trays.GetChest(Trays.m_NbColumn - 1);
        Child.Write(last, last.m_GoalValue);
        Game.RunUntil(static () => !Basket.IsAsking, atMost: 3);
        Game.Run(0.7);

        // Leading zeros are told apart by their fading: a card counts only if its sprites are
        // fully opaque. 100 - 1 fills three columns as 099 but must show 99, and 10 - 10 must keep
        // a single 0.
        var cards = Basket.Created.GetAllBelow<Card>().Where(static card => card.Owner.GetAllBelow<Sprite>().TrueForAll(static sprite => sprite.Alpha == 1));
        // Sorting by X gives the reading order, which the order of the object tree need not match.
        Assert.Equal(celebrated, string.Concat(cards.OrderBy(static card => card.Owner.Position.X).Select(static card => card.m_Value)));
    }

    [Theory]
    [InlineData(VisuMode.ShowElt, 1280, 960)]
    [InlineData(VisuMode.ShowCard, 1280, 960)]
    [InlineData(VisuMode.ShowElt, 960, 1680)]
    public void A_sum_goes_on_in_a_window_of_another_shape_with_everything_in_the_picture(VisuMode mode, int widthBefore, int width)
    {
        Game.World.Screen.Resize(widthBefore, 720);
        Basket.m_CounterMgr.SetCounterVisible(Model.Apple, true);
        Open(857, 268, mode);

        Game.World.Screen.Resize(width, 720);
        Game.Step();

        // Read after the resize and one step, so the bounds are those of the new window shape.
        var view = Camera.Main.View;
        var seen = Basket.Created.GetAllBelow<Sprite>().Concat(Basket.m_SignPlus.GetAllBelow<Sprite>()).Append(Apples.m_BackgroundON!);
        Assert.All(seen, sprite => Assert.True(sprite.Bounds.Min.X >= view.Min.X && sprite.Bounds.Max.X <= view.Max.X, sprite.ToString()));
        Assert.All(Trays.m_LTray, static tray => Assert.All(tray.itemManager.items, item => Assert.True(tray.ContainsInGlobalExtern(item.GetPos().X, item.GetPos().Y))));
        Child.Solve();
        Assert.Equal(1125, Apples.GetNb());
    }

    [Theory]
    [InlineData(9057)]
    [InlineData(99_057)]
    public void No_machine_covers_what_the_columns_are_worth_in_a_narrow_window(int held)
    {
        Game.World.Screen.Resize(1024, 768);
        Open(held, -1);

        for (var column = 0; column < Trays.m_NbColumn; column++)
        {
            var sign = Basket.Created.FindAnywhere($"Place{column}")!;
            // A part passes if it lies behind the sign, which here means a greater Z, or if the
            // two do not touch.
            foreach (var part in Basket.GetLevel().m_TransfoMgr.m_LTransformer.SelectMany(static machine => machine.m_GO.GetAllBelow<Sprite>()))
                Assert.True(part.Owner.Position.Z > sign.Position.Z || !part.Bounds.Touches(sign.Get<Sprite>()!.Bounds), $"{part} covers {sign}");
        }
    }

    [Fact]
    public void A_request_to_open_blocks_for_five_seconds_and_the_panel_is_open_after_half_a_one()
    {
        // With nothing to count the request lapses: it still holds at 4.9 seconds and is gone at
        // 5.1. The item added later starts an opening by itself, which is under way at 0.4 seconds
        // and done by 0.6.
        Basket.AskToOpen();
        Game.Run(4.9);
        Assert.True(Basket.IsOpenOrAskedToOpen());
        Game.Run(0.2);
        Assert.False(Basket.IsOpenOrAskedToOpen());

        Add(1, 1);
        Game.Run(0.4);
        Assert.Equal((true, false), (Basket.IsOpenOrAskedToOpen(), Basket.IsOpen()));
        Game.Run(0.2);
        Assert.True(Basket.IsOpen());
    }

    [Fact]
    public void Only_a_tester_can_switch_between_items_and_cards()
    {
        Open(27, 5);
        Game.Strike(Key.E);
        Assert.Equal(VisuMode.ShowElt, Basket.GetVisuMode());

        Scene.Root.m_SpecialModeVexo = true;
        // Press and release both arrive before the step, so the key is already up when the frame
        // runs and the stroke must still count.
        Game.World.Input.Press(Key.E);
        Game.World.Input.Release(Key.E);
        Game.Step();
        Assert.Equal(VisuMode.ShowCard, Basket.GetVisuMode());
    }

    [Theory]
    [InlineData(0, Model.Apple, 0, 0)]
    [InlineData(0, Model.Coin, 1000, 1000)]
    [InlineData(1, Model.Stone, 150, 250)]
    [InlineData(1, Model.Fish, 750, 850)]
    public void Cards_come_by_the_resource_and_from_the_second_level_on_sometimes_by_chance(int level, Model model, int least, int most)
    {
        Game.Add(new("Diamonds") { new DiamondProgressionManager { level = level } });
        Basket.SetCurrentModel(model);

        // The outcome is random, so 1000 draws are held to a range. At a chance of one in five the
        // count strays from 200 by about 13, which makes a miss of 50 very unlikely.
        Assert.InRange(Enumerable.Range(0, 1000).Count(static _ => BasketProgression.ComputeBasketVisuMode() == VisuMode.ShowCard), least, most);
    }

    /// <summary>
    /// Runs the given action late in every frame, which lets a test look on or interfere while
    /// Child.Solve keeps the game running.
    /// </summary>
    sealed class Watcher(Action look) : Component
    {
        protected override void OnLateFrame() => look();
    }
}
