using static Quillfen.Tallyvale.Tests.Sketch;

namespace Quillfen.Tallyvale.Tests;

public sealed class RecognitionTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly NbrRecoMgr reco = new();

    public static TheoryData<string> Glyphs => [.. ChildsHand.Glyphs];

    public void Dispose() => game.Dispose();

    ChildsHand Hand(float step = 20, float sloppiness = 1) => new(game.World.Resources) { Step = step, Sloppiness = sloppiness };

    [Fact]
    public void Plain_shapes_are_read_and_others_are_not()
    {
        (string? Name, List<List<Vector2>> Drawing)[] cases =
        [
            ("0", [Through(0, 0, 1, 0, 1, 1, 0, 1, 0, 0)]),
            ("12", [Through(0, 1.5f, 0, 0)]),
            ("1", [Through(-0.4f, 1.1f, 0, 1.5f, 0, 0)]),
            ("7", [Through(-0.4f, 1.5f, 0.4f, 1.5f, -0.1f, 0)]),
            ("7Inv", [Through(0.4f, 1.5f, -0.4f, 1.5f, 0.1f, 0)]),
            ("8", [Eight()]),
            ("42", [Through(1.3f, 2.5f, 0, 0.8f, 1.9f, 0.8f), Through(1.3f, 2.5f, 1.3f, 0)]), // has all that a 9 needs, and what it must not have
            ("12", [Through(0, 2, 0, 1), Through(0, 0.98f, 0, 0)]), // two halves are one line,
            (null, [Through(0, 2, 0, 1), Through(0, 0, 0, 0.98f)]), // unless they run against each other
            (null, [Through(0, -1, 0, 1), Through(-1, 0, 1, 0)]),
            (null, [Through(0, 0, 1, 0)]),
            (null, [Through(0, 0, 1, 1)]),
            (null, [[new(0, 0)], [new(1, 1)]]),
            (null, [[]]),
            (null, []),
        ];
        Assert.Equal(cases.Select(static one => one.Name), cases.Select(one => reco.Read(one.Drawing)));
    }

    [Fact]
    public void A_tie_goes_to_the_smallest_scale_and_a_scribble_changes_only_the_verdict()
    {
        reco.Read([Through(0, 1.5f, 0, 0)]);
        Assert.Equal((3, 0.5f, 1f), (reco.m_NumLetterFound, reco.m_ScaleLetterFound, reco.m_PercentLetterFound));

        reco.Read(Hand().Scribble(turns: 30));
        Assert.Equal((false, 3), (reco.m_LetterFound, reco.m_NumLetterFound));
    }

    [Theory]
    [MemberData(nameof(Glyphs))]
    public void What_the_game_teaches_is_read_in_a_child_s_hand_slow_or_fast(string glyph)
    {
        foreach (var step in new[] { 5, 10, 20 })
        {
            Assert.True(IsRight(reco.Read(Hand(step, sloppiness: 0).Write(glyph))));
            var hand = Hand(step);
            Assert.InRange(Enumerable.Range(0, 40).Count(_ => IsRight(reco.Read(hand.Write(glyph)))), 39, 40);
        }

        bool IsRight(string? name) => name?[0] == glyph[0] && !name.EndsWith("Inv", StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("1bis")]
    [InlineData("3")]
    [InlineData("4ter")]
    [InlineData("6")]
    [InlineData("7")]
    [InlineData("9")]
    public void A_mirrored_digit_is_known_as_one(string glyph) => Assert.Matches($"^{glyph[0]}.?Inv$", reco.Read(Hand().Write(glyph).Mirrored()));

    [Fact]
    public void Scribbles_are_hardly_ever_read()
    {
        var hand = Hand();
        Assert.InRange(Enumerable.Range(0, 100).Count(i => reco.Read(hand.Scribble(turns: 8 + i % 10)) != null), 0, 3);
    }

    [Fact]
    public void A_drawing_is_read_the_same_after_any_other()
    {
        var hand = Hand(step: 10, sloppiness: 2.5f); // so that many need a second and a third try
        List<List<List<Vector2>>> drawings = [.. ChildsHand.Glyphs.SelectMany(glyph => new[] { hand.Write(glyph), hand.Write(glyph), hand.Scribble(turns: 3) })];

        Assert.Equal(drawings.Select(Result).ToList(), Enumerable.Reverse(drawings).Select(Result).Reverse());

        (string?, float, float) Result(List<List<Vector2>> drawing) =>
            reco.Read(drawing) is { } name ? (name, reco.m_ScaleLetterFound, reco.m_PercentLetterFound) : default;
    }

    [Fact]
    public void One_prototype_can_be_tried_alone()
    {
        reco.AnalyseLLPnt([Through(0, 0.75f, 0, -0.75f)], whichLetter: 2, whichScale: 1.1f);

        Assert.Equal((true, 1, 1.1f, -1f), (reco.m_LetterFound, reco.m_NumLetterFound, reco.m_ScaleLetterFound, reco.m_PercentLetterFound));
        Assert.Contains(game.Lines, static line => line.Text == "Stroke(1) has 0Hypot");
    }
}
