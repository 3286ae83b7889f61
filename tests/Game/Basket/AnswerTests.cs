/*
 * Plays sums on the board by handwriting, taps and drags, and checks which answer is asked for
 * next, how strokes are read, and what the voice and the tutor do after mistakes. A test opens a
 * sum, lets the pupil act and runs the game long enough for the ink to be read, then looks at the
 * state and the mistake count of a chest or machine. Answers go through the order in
 * m_LTrayOrderForWriting, so a false one counts for the slot that is asked for, even if it was
 * made elsewhere. The waiting times are part of what is tested.
 */
using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.BkTrayBase;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What the board asks for, and how it answers a child who writes freehand.</summary>
public sealed class AnswerTests : BasketGame
{
    /// <summary>
    /// Looked up at each use, so it belongs to the sum that is open now.
    /// </summary>
    static BkTrayChest Units => Trays.GetChest(0);

    /// <summary>
    /// The machine of a column comes before its chest. In 2010 - 111 the units borrow from the tens
    /// (M0 C0), which leaves 0 - 1 there; the hundreds are 0 as well, so M2 must borrow before M1
    /// can. In 57 + 68 the last carry has a chest of its own, C2.
    /// </summary>
    [Theory]
    [InlineData(12, 3, GuideMode.FullyGuided, "C0 C1")]
    [InlineData(57, 68, GuideMode.FullyGuided, "M0 C0 M1 C1 C2")]
    [InlineData(52, -7, GuideMode.FullyGuided, "M0 C0 C1")]
    [InlineData(100, -1, GuideMode.FullyGuided, "M1 M0 C0 C1 C2")]
    [InlineData(1003, -5, GuideMode.FullyGuided, "M2 M1 M0 C0 C1 C2 C3")]
    [InlineData(2010, -111, GuideMode.FullyGuided, "M0 C0 M2 M1 C1 C2 C3")]
    [InlineData(111, 1, GuideMode.NotGuided, "M0 C0 M1 C1 C2")]
    [InlineData(999_999, 1, GuideMode.FullyGuided, "M0 C0 M1 C1 M2 C2 M3 C3 M4 C4 M5 C5 C6")]
    public void Each_column_asks_for_the_machines_that_it_needs_and_then_for_its_chest(int first, int second, GuideMode guide, string order)
    {
        Open(first, second, VisuMode.ShowCard, guide);

        Assert.Equal(order, string.Join(' ', Basket.m_LTrayOrderForWriting.Select(NameOf)));
    }

    /// <summary>
    /// 100 - 1: machine 1 turns 1 0 0 into 0 10 0, then machine 0 makes it 0 9 10. 132 - 47 ends as
    /// 0 12 12 in either order of the machines. With a pause of 0.8 the second one is written
    /// before the first has been worked through.
    /// </summary>
    [Theory]
    [InlineData(100, -1, new[] { 1, 0 }, "0 9 10", 3.0)]
    [InlineData(100, -1, new[] { 1, 0 }, "0 9 10", 0.8)]
    [InlineData(132, -47, new[] { 0, 1 }, "0 12 12", 3.0)]
    [InlineData(132, -47, new[] { 1, 0 }, "0 12 12", 0.8)]
    public void Borrowing_changes_the_cards_as_it_does_on_paper_however_quick_the_child_is(int held, int price, int[] machines, string cards, double pause)
    {
        Open(held, price, VisuMode.ShowCard);

        foreach (var column in machines)
        {
            Child.Write(Machine(column), 1);
            Game.Run(pause);
        }
        Game.Run(3);

        // Reversed, so that the highest column comes first, as the number is read.
        Assert.Equal(cards, string.Join(' ', Enumerable.Range(0, 3).Reverse().Select(static column => Trays[column, 0].cardObject!.Get<Card>()!.m_Value)));
        Assert.Equal(6, Basket.Created.GetAllBelow<Card>().Count);
    }

    [Fact]
    public void A_zero_lends_nothing_before_it_has_borrowed_itself()
    {
        Open(100, -1, VisuMode.ShowCard);

        // The units would borrow from the tens, which are 0 until machine 1 is done. The right
        // digit is therefore not accepted and the card stays 0.
        Child.Answer(Machine(0), 1);

        Assert.Equal((AnswerState.WaitForReco, 0), (Machine(0).m_AnswerState, Trays[0, 0].cardObject!.Get<Card>()!.m_Value));
    }

    /// <summary>
    /// After the second mistake the solution is added only when a chest is asked for: 1 + 5 + 6
    /// gives 12, the whole sum of the column and not just its digit. While a machine is asked for,
    /// as at the start of 52 - 7, the help is merely repeated.
    /// </summary>
    [Theory]
    [InlineData(57, 68, 3, "1 PLUS 5 PLUS 6 WAIT0.25", " 12")]
    [InlineData(12, 3, 0, "2 PLUS 3 WAIT0.25", " 5")]
    [InlineData(52, -7, 0, "12 MINUS 7 WAIT0.25", "")]
    [InlineData(52, -7, 1, "12 MINUS 7 WAIT0.25", " 5")]
    [InlineData(52, -17, 2, "4 MINUS 1 WAIT0.25", " 3")]
    [InlineData(100, -1, 0, "100 MINUS 1 WAIT0.25", "")]
    public void The_voice_reckons_the_column_after_a_false_answer_and_tells_the_solution_after_the_second(int first, int second, int answered, string help, string solution)
    {
        Open(first, second, VisuMode.ShowCard);
        // Brings the sum to the wanted slot: a chest gets its goal value, a machine a 1.
        foreach (var slot in Basket.m_LTrayOrderForWriting[..answered])
            Child.Answer(slot, (slot as BkTrayChest)?.m_GoalValue ?? 1);

        // The highest chest need not be the one asked for. In 12 + 3 the units are due, and the
        // help speaks of 2 and 3.
        Child.Answer(Trays.GetChest(Trays.m_NbColumn - 1), 8);
        Child.Answer(Trays.GetChest(Trays.m_NbColumn - 1), 8);

        Assert.Equal([help, help + solution], Voice.Sentences);
    }

    [Fact]
    public void While_the_voice_helps_the_child_cannot_be_wrong_and_the_tutor_waits()
    {
        Open(1, 1, VisuMode.ShowCard);
        Game.Tap(Units.trayObject);
        Game.Tap(Units.trayObject);
        Voice.Playing = 2;
        // A tap while the voice has just begun is not held against the child, so the count stays
        // at 2.
        Game.Tap(Units.trayObject);
        Assert.Equal(2, Units.m_NbFalseAnswer);

        // After six seconds a tap counts again, though Playing has not been set back. The third
        // mistake calls for the tutor, who starts only when the voice is silent.
        Game.Run(6);
        Game.Tap(Units.trayObject);
        Game.Run(1);
        Assert.Equal((3, false), (Units.m_NbFalseAnswer, Basket.IsTracing));

        Voice.Playing = 0;
        Game.Step();
        Assert.True(Basket.IsTracing);
    }

    [Theory]
    [InlineData("wrong", true)]
    [InlineData("mirrored", true)]
    [InlineData("scribbled", true)]
    [InlineData("scribbled", false)]
    public void A_child_who_never_writes_it_right_is_led_to_the_end_by_the_tutor(string how, bool hasVoice)
    {
        // Without the manager there is no voice to wait for, and the tutor must come all the same.
        if (!hasVoice)
            ProfileContextManager.Instance = null;
        Open(8, 5, VisuMode.ShowCard);

        // The limit ends the loop if the tutor never comes; the sum check below then fails.
        for (var tries = 0; Basket.IsAsking && tries < 12; tries++)
        {
            var chest = Trays.GetChest(Basket.GetCurrentCollumnToWrite(Basket.m_CurrentOrderForWritting));
            if (Basket.IsTracing)
                Child.Trace();
            else if (how == "scribbled")
                Game.Drag(chest.trayObject.Position - Vector3.UnitX, chest.trayObject.Position + Vector3.UnitX);
            else
                Child.Write(chest, how == "wrong" ? 8 : 3, mirrored: how == "mirrored");
            Game.Run(3.7);
        }
        Child.WaitUntilClosed();

        Assert.Equal(13, Apples.GetNb());
    }

    [Theory]
    [InlineData(100, GuideMode.NotGuided)]
    [InlineData(1000, GuideMode.HelpCarry)]
    public void The_tutor_helps_over_a_row_of_zeros_from_the_highest_machine_down(int held, GuideMode guide)
    {
        Open(held, -1, VisuMode.ShowCard, guide);

        for (var steps = 0; Basket.IsAsking && steps < 40; steps++)
        {
            // Tapping a tray that wants no answer collects mistakes until the tutor traces; from
            // then on the child just follows, machine by machine.
            if (Basket.IsTracing)
                Child.Trace();
            else
                Game.Tap(Trays[0, 1].trayObject);
            Game.Run(0.5);
        }
        Child.WaitUntilClosed();

        Assert.Equal(held - 1, Apples.GetNb());
    }

    [Theory]
    [InlineData(0.8f, 0)]
    [InlineData(2.4f, 0)]
    [InlineData(1.8f, 0.9f)]
    public void A_one_on_a_machine_passes_at_any_size_with_or_without_a_flag(float height, float flag)
    {
        Open(8, 5, VisuMode.ShowCard);
        var top = Machine(0).GetPos() + new Vector3(0.2f, 0.7f, 0);

        // Both legs are pressed without a release between them and so make one stroke. With a flag
        // of 0 the first leg stays on one point.
        foreach (var (from, to) in (ValueTuple<Vector3, Vector3>[])[(top - new Vector3(flag, flag, 0), top), (top, top - height * Vector3.UnitY)])
            for (var i = 0; i <= 30; i++)
                Game.Press(Vector3.Lerp(from, to, i / 30f));
        Game.Release();
        Game.Run(1);

        Assert.Equal((AnswerState.Done, 0), (Machine(0).m_AnswerState, Machine(0).m_NbFalseAnswer));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(5)]
    public void A_mouse_may_take_its_time_between_two_strokes_but_a_finished_digit_is_read_as_soon_as_ever(int digit)
    {
        Open(digit - 1, 1, VisuMode.ShowCard);

        // The pause of 1.3 between strokes is longer than the 0.8 after which a finished digit is
        // read. A half-written 4 or 5 must therefore not be read on the same clock.
        Child.Write(Units, digit, betweenStrokes: () => Game.Run(1.3));
        Game.Run(0.8 + 2.1); // the pen rests, the ink becomes the clean digit

        Assert.Equal((AnswerState.Done, 0), (Units.m_AnswerState, Units.m_NbFalseAnswer));
    }

    [Theory]
    [InlineData(4, 0)]
    [InlineData(5, 0)]
    [InlineData(5, 25)]
    public void A_palm_that_comes_down_just_before_the_finger_does_not_part_the_strokes_of_a_digit(int digit, int slips)
    {
        Open(digit - 1, 1, VisuMode.ShowCard);
        Game.Finger = 1;

        Child.Write(Units, digit, betweenStrokes: () =>
        {
            // A second touch lands between the strokes and is never lifted, so it is still down
            // when the finger goes on. In the last row it also slides by 25.
            Game.World.Input.ReportTouch(2, TouchPhase.Began, new(1000, 50));
            Game.Step(3);
            Game.World.Input.ReportTouch(2, TouchPhase.Moved, new(1000 + slips, 50));
            Game.Step();
        });
        Game.Run(0.8 + 2.1);

        Assert.Equal((AnswerState.Done, 0), (Units.m_AnswerState, Units.m_NbFalseAnswer));
    }

    [Theory]
    [InlineData(2, AnswerState.Done, 0)]
    [InlineData(8, AnswerState.WaitForReco, 1)]
    public void A_digit_is_answered_as_soon_as_the_child_has_seen_what_was_read(int digit, AnswerState state, int mistakes)
    {
        Open(1, 1, VisuMode.ShowCard);

        Child.Write(Units, digit);
        Game.Run(1.6);
        // After 1.6 the digit that was read is still on view; 1.2 later the answer must have been
        // given, right or wrong.
        Assert.NotEmpty(Game.World.Screen.Overlay.Shapes);
        Game.Run(1.2);

        Assert.Equal((state, mistakes), (Units.m_AnswerState, Units.m_NbFalseAnswer));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Two_quick_taps_are_two_mistakes_and_no_digit(bool onChest)
    {
        Open(8, 5, VisuMode.ShowCard);
        var place = onChest ? Units.trayObject : Machine(0).m_GO;

        Game.Tap(place);
        Game.Run(0.3);
        Game.Tap(place);
        Game.Run(3);

        // 8 + 5 asks for the machine first, so taps on the chest count against the machine as
        // well. Joined into one drawing, the two taps would give one mistake.
        Assert.Equal(2, Machine(0).m_NbFalseAnswer);
    }

    [Theory]
    [InlineData(0.1)] // as it was written
    [InlineData(1.9)] // as the clean digit
    public void Ink_stays_on_its_chest_when_the_window_changes(double secondsAfterWriting)
    {
        Game.World.Screen.Resize(1600, 720);
        Open(1112, 1, VisuMode.ShowCard);
        Child.Write(Units, 3);
        Game.Run(secondsAfterWriting);
        // Measured from the chest and in units of its side, so that the box stays the same when
        // the board moves or is scaled with the window.
        var before = InkOnChest();

        Game.World.Screen.Resize(960, 720);
        Game.Step(2);

        // The distances of the two corners are added; together they may come to a tenth of the
        // chest's side.
        Assert.InRange(Vector2.Distance(before.Min, InkOnChest().Min) + Vector2.Distance(before.Max, InkOnChest().Max), 0, 0.1f);
        Game.Run(3.7);
        // 1112 + 1 wants a 3, so the digit must also still be read after the change.
        Assert.Equal((AnswerState.Done, 0), (Units.m_AnswerState, Units.m_NbFalseAnswer));

        Box InkOnChest() => LLPntUtil.GetBoundingBox([[.. Game.World.Screen.Overlay.Shapes.Select(static piece =>
            (Camera.Main.ScreenToWorld(piece.Centre) - Units.trayObject.Position).AsVector2() / Units.ExternSide)]]);
    }

    [Fact]
    public void A_stumble_over_the_machine_counts_for_its_chest_too()
    {
        Open(8, 5, VisuMode.ShowCard);
        Game.Tap(Machine(0).m_GO);
        Game.Tap(Machine(0).m_GO);

        Child.Answer(Machine(0), 1);

        // Of the two mistakes at the machine one is carried over, so the chest does not start
        // afresh.
        Assert.Equal(1, Units.m_NbFalseAnswer);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(120)]
    public void A_one_on_a_machine_passes_at_any_speed(int frames)
    {
        Open(8, 5, VisuMode.ShowCard);

        // The same stroke takes from a single frame to 120, so it may consist of very few points
        // or of very many.
        Game.Drag(Machine(0).GetPos() + new Vector3(0.1f, 0.5f, 0), Machine(0).GetPos() - new Vector3(0, 0.7f, 0), frames * HeadlessGame.FrameLength);
        Game.Run(1);

        Assert.Equal((AnswerState.Done, 0), (Machine(0).m_AnswerState, Machine(0).m_NbFalseAnswer));
    }

    /// <summary>
    /// The numbers are x and y in turn, with y upwards. A flag before the top does not count
    /// against steepness: in the third row it is 0.9 wide while the stroke falls only 0.7. The
    /// fourth row goes straight up and ends at its top, the fifth is flat.
    /// </summary>
    [Theory]
    [InlineData(true, new[] { 0, 1, 0, 0.5, 0, 0 })]
    [InlineData(true, new[] { -0.3, 0.8, 0, 1, 0, 0.9 })]
    [InlineData(true, new[] { -0.9, 0, 0, 0.2, 0, -0.5 })]
    [InlineData(false, new[] { 0, 0, 0, 0.5, 0, 1 })]
    [InlineData(false, new[] { 0, 0, 0.5, 0, 1, 0 })]
    public void The_quick_test_wants_a_steep_stroke_that_does_not_end_at_its_top(bool passes, double[] points)
    {
        var stroke = points.Chunk(2).Select(static point => new Vector2((float)point[0], (float)point[1])).ToList();

        Assert.Equal(passes, BkDrawReco.LooksLikeOne(stroke));
    }

    [Fact]
    public void An_answer_written_while_the_last_one_is_still_morphing_loses_neither()
    {
        Open(57, 68, VisuMode.ShowCard);

        // The 5 of 15 is written before the carry, though the machine is asked for first. After
        // 0.8 it has been read but is still turning into the clean digit.
        Child.Write(Units, 5);
        Game.Run(0.8);
        Child.Answer(Machine(0), 1);

        Assert.Equal((AnswerState.Done, AnswerState.Done), (Units.m_AnswerState, Machine(0).m_AnswerState));
    }

    [Fact]
    public void The_last_digit_read_twice_ends_the_sum_once()
    {
        Open(5, 5, VisuMode.ShowCard);
        Child.Answer(Machine(0), 1);
        Child.Answer(Units, 0);
        // Forgets what was said during the sum, so that only its end is left to check.
        Voice.Spoken.Clear();

        Child.Write(Trays.GetChest(1), 1);
        // A stroke away from the answers and then the same digit again, with no time run in
        // between. The total must still be spoken once.
        Game.Drag(Camera.Main.ViewportToWorld(new(0.01f, 0.1f)), Camera.Main.ViewportToWorld(new(0.01f, 0.2f)));
        Child.Answer(Trays.GetChest(1), 1);
        Child.WaitUntilClosed();

        Assert.Equal([10], Voice.Spoken);
    }

    [Fact]
    public void Doodles_beside_the_answers_do_not_use_up_the_ink()
    {
        Open(1, 2, VisuMode.ShowCard);
        var (left, right) = (Camera.Main.ViewportToWorld(new(0.02f, 0.6f)), Camera.Main.ViewportToWorld(new(0.8f, 0.6f)));
        // Eight long strokes at a height where no answer is wanted; the 3 after them must still
        // find ink.
        for (var i = 0; i < 8; i++)
            Game.Drag(left, right, 1);
        Game.Run(1);

        Child.Answer(Units, 3);

        Assert.False(Basket.IsAsking);
    }
}
