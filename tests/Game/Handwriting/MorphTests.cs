/*
 * Follows a recognised drawing as it turns into its clean digit. Start has the recogniser read the
 * drawing and hands its best hypothesis and the drawing's box to the morph; PlayToTheEnd then runs
 * the game until the morph reports that it has finished. Shown gives the strokes at the moment of
 * asking, so a test can compare them before and after. The recogniser, game and morph are shared
 * by the steps of one test.
 */
using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.Tests.Sketch;

namespace Quillfen.Tallyvale.Tests;

public sealed class MorphTests : IDisposable
{
    readonly NbrRecoMgr reco = new();
    /// <summary>
    /// Not readonly, because one test swaps in a game without content; Dispose then closes
    /// whichever game is current.
    /// </summary>
    HeadlessGame game = new(contentFolder: ContentFolder.Find());
    NbrMorphMgr morph = new();

    List<List<Vector2>> Shown => [.. morph.MorphedFeatures.Select(static stroke => NbrRecoPnt.LLPntConverter(stroke.m_LPnt))];

    public void Dispose() => game.Dispose();

    void Start(List<List<Vector2>> drawing, float hold = 0)
    {
        var box = LLPntUtil.GetBoundingBox(drawing);
        // Must run before StartMorph, which takes the hypothesis that this reading leaves in the
        // recogniser.
        Assert.NotNull(reco.Read(drawing));
        morph.StartMorph(reco.m_MaxHypoKRM, box.Min.X, box.Min.Y, box.Width, box.Height, duration: 1, hold);
    }

    /// <summary>Gives the seconds that it took.</summary>
    double PlayToTheEnd()
    {
        var start = Clock.Time;
        // ManualUpdate both advances the morph and reports its end, so it is called once per
        // check, and only while a morph is running.
        game.RunUntil(() => morph.IsMorphing && morph.ManualUpdate());
        return Clock.Time - start;
    }

    /// <summary>
    /// A negated stroke names something that must be absent from the drawing, so it has no clean
    /// counterpart and is left out of the count.
    /// </summary>
    [Fact]
    public void Every_prototype_has_a_clean_stroke_for_each_that_it_asks_for() => Assert.All(NbrRecoLetterBk.Inst!.m_LLetter, static letter =>
        Assert.Equal(letter.m_LStroke.Count(static stroke => !stroke.m_IsNegated), NbrMorphLetterBk.Inst!.TargetOf(letter)!.m_LStroke.Count));

    [Theory]
    [InlineData(2)]
    [InlineData(20)]
    public void Every_digit_ends_as_large_as_fits_where_it_was_written(float step)
    {
        var hand = new ChildsHand(game.World.Resources) { Step = step };
        foreach (var drawing in ChildsHand.Glyphs.Select(hand.Write))
        {
            Start(drawing);
            PlayToTheEnd();

            var (written, clean) = (LLPntUtil.GetBoundingBox(drawing), LLPntUtil.GetBoundingBox(Shown));
            Assert.InRange(Vector2.Distance(written.Centre, clean.Centre), 0, 3);
            // The larger of the two ratios must be 1: the digit fills the written box in one
            // direction and may be smaller in the other, which keeps its proportions.
            Assert.Equal(1, MathF.Max(clean.Width / written.Width, clean.Height / written.Height), 0.03f);
        }
    }

    [Theory]
    [InlineData(5, 2)]
    [InlineData(2, 5)]
    public void An_upright_one_stays_as_it_is_whichever_way_it_was_drawn(float from, float to)
    {
        Start([Through(3, from, 3, to)]);
        PlayToTheEnd();

        var stem = Assert.Single(Shown);
        Assert.Equal(0, Vector2.Distance(new(3, from), stem[0]) + Vector2.Distance(new(3, to), stem[^1]), 0.001f);
    }

    [Fact]
    public void A_mirrored_seven_turns_round()
    {
        Start([Through(0.4f, 1.5f, -0.4f, 1.5f, 0.1f, 0)]);
        Assert.True(TopOfStem().X < -0.3f);
        PlayToTheEnd();
        // The stem's top was drawn at x -0.4, so it has to cross over to the other side.
        Assert.True(TopOfStem().X > 0.3f);

        Vector2 TopOfStem() => Shown[0].MaxBy(static point => point.Y);
    }

    [Fact]
    public void A_lifted_pen_leaves_no_short_cut_across_the_clean_digit()
    {
        Start([Through(1.3f, 2.5f, 1.3f, 0), Through(1.3f, 2.5f, 0, 0.8f, 1.9f, 0.8f)]);
        PlayToTheEnd();

        var (ring, lines) = (Shown[0], Shown[1..]);
        // Pairs each ring point with the next and tests the middle between them. Two neighbours
        // may both lie on lines while the link between them cuts across the digit, and only the
        // middle would show that.
        Assert.All(ring.Zip(ring[1..], MathUtil.ComputeMiddle), middle =>
            Assert.InRange(lines.Min(line => MathUtil.DistPntSegment(middle, line[0], line[^1])), 0, 0.1f));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(0.5f, 1.5f)]
    public void The_end_is_told_once_after_the_hold_even_when_an_earlier_hold_was_cut_short(float hold, float seconds)
    {
        Start([Through(0, 1, 0, 0)], hold: 5);
        // Stops after 2 seconds, when the one-second morph is over but its hold of 5 still runs.
        // The next Start must drop the rest of that hold.
        game.RunUntil(() => morph.ManualUpdate() || Clock.Time > 2);

        Start([Through(0, 1, 0, 0)], hold);

        Assert.Equal(seconds, PlayToTheEnd(), 0.06f);
        // Ten seconds outlast anything left of the first hold, so a second report of the end would
        // show up.
        game.Run(10);
        Assert.Equal((false, false), (morph.IsMorphing, morph.ManualUpdate()));
    }

    [Fact]
    public void Without_its_clean_digit_a_morph_shows_nothing_and_still_ends()
    {
        game.Dispose();
        (game, morph) = (new(), new());

        Start([Through(0, 1, 0, 0)]);
        PlayToTheEnd();

        Assert.Empty(Shown);
        Assert.Contains(game.Lines, static line => line.Text == "NbrMorph: unable to load resource Morph_12");
    }
}
