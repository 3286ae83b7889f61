/*
 * Checks the two subtitle parsers and the display that shows their blocks. A parser is filled with
 * LoadFromString and then asked with GetForTime, whose answers depend on the calls made before, so
 * each test builds a parser of its own and asks in rising time. SubtitleDisplayer is driven
 * likewise through UpdateForTime, but needs a running game and one step before its sizes can be
 * measured.
 */
namespace Quillfen.Tallyvale.Tests;

public sealed class SubtitleTests
{
    /// <summary>
    /// CRLF, a lone CR and a missing space around the arrow are accepted, and two lines of text are
    /// joined by a space. Settings after the end time, a cue without text and garbage yield no
    /// block.
    /// </summary>
    [Theory]
    [InlineData("WEBVTT\r\n\r\ncue 1\r\n00:01.000 --> 00:04.000\r\nHello\r\n\r\n", "Hello")]
    [InlineData("00:00:01.000-->00:00:04.000\rHello\rworld", "Hello world")]
    [InlineData("00:00:01.000 --> 00:00:04.000 align:start\nHello\n", null)]
    [InlineData("00:01.000 --> 00:04.000", null)]
    [InlineData("99999999999:01.000 --> --> \0\n-->\n<html>", null)]
    [InlineData("", null)]
    public void WebVTT_gives_its_timed_words_and_passes_over_the_rest(string file, string? words)
    {
        var parser = new VTTParser();
        parser.LoadFromString(file);

        // Length is a duration: 1 to 4 gives 3. The cast to a nullable tuple lets a missing block
        // compare equal to missing words.
        Assert.Equal(words == null ? null : (1, 3, words), parser.GetForTime(2) is { } block ? (block.From, block.Length, block.Text) : default((double, double, string)?));
    }

    [Fact]
    public void SubRip_gives_numbered_blocks()
    {
        var parser = new SRTParser();
        parser.LoadFromString("noise\n7\n00:00:01,500 --> 00:00:03,000\nHi\n\n");

        // At 1 the block from 1.5 to 3 has not begun, and the shared Blank stands for that wait;
        // null would mean that the blocks are used up.
        Assert.Same(SRTSubtitleBlock.Blank, parser.GetForTime(1));
        Assert.True(parser.GetForTime(2) is { Index: 7, From: 1.5, To: 3, Text: "Hi" });
    }

    /// <summary>
    /// A call steps past at most one ended block. At 5 "one" is dropped and "two" has not begun,
    /// hence the empty text. A first call at 10 still gets "two", though that ended at 8, and the
    /// next gets null.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0.5, 2, 5, 7, 9 }, new[] { "", "one", "", "two", null })]
    [InlineData(new[] { 10.0, 10 }, new[] { "two", null })]
    public void Blocks_are_used_up_one_a_call(double[] times, string?[] words)
    {
        var parser = new VTTParser();
        parser.LoadFromString("00:01.000 --> 00:04.000\none\n\n00:06.000 --> 00:08.000\ntwo");

        Assert.Equal(words, times.Select(time => parser.GetForTime(time)?.Text).ToArray());
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(20, 2)]
    public void The_ground_holds_the_words_and_goes_with_them(int words, int lines)
    {
        using var home = new Household(scene: Household.EmptyScene);
        var displayer = new SubtitleDisplayer();
        var root = home.Game.Add(Layouts.FullScreen(displayer.Build()));
        displayer.LoadFromString($"00:01.000 --> 00:04.000\n{string.Join(' ', Enumerable.Repeat("apple", words))}");

        displayer.UpdateForTime(2);
        home.Game.Step();

        var (ground, label) = (root.GetBelow<Panel>()!, root.GetBelow<Label>()!);
        // What the ground has beyond the text. The same narrow range must hold for one line and
        // for two, so the ground has to grow with the words.
        var air = ground.Get<Rect>()!.Size - label.TextSize;
        Assert.Equal((true, lines), (ground.Enabled, label.LineCount));
        Assert.InRange(air.X, 0.5f, 2.5f);
        Assert.InRange(air.Y, 0.1f, 0.6f);
        // The block ends at 4, so at 5 the ground must go too.
        displayer.UpdateForTime(5);
        home.Game.Step();
        Assert.False(ground.Enabled);
    }
}
