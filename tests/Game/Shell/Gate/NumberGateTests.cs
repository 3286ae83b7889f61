/*
 * Plays the gate that asks for two digits written as words, built from the real content and tapped
 * through the simulated finger. The constructor opens it and waits a second, so a test starts with
 * a gate that has finished growing. The digits asked for are random, so the tests read m_TestX and
 * m_TestY to know what to tap. The callback counts passes instead of setting a flag, which also
 * reveals a gate that opens twice.
 */
using System.Numerics;
using Quillfen.Tallyvale.Localization;

namespace Quillfen.Tallyvale.Tests;

public sealed class NumberGateTests : IDisposable
{
    readonly ShellGame shell = new(withContent: true);
    readonly AgeGatePopUpNum gate;
    int passed;

    public NumberGateTests()
    {
        gate = shell.Game.Add(NumberGate.Build(new TextManager(shell.World.Resources))).Get<AgeGatePopUpNum>()!;
        shell.Game.Step();
        Open();
    }

    public void Dispose() => shell.Dispose();

    void Open()
    {
        gate.Open(() => passed++, "ParentsCorner");
        shell.Game.Run(1);
    }

    /// <summary>
    /// The buttons stand in the list from digit 1 on, so digit 1 is at index 0 and digit 9 at index
    /// 8.
    /// </summary>
    void Tap(int digit) => shell.Game.Tap(gate.m_LBT[digit - 1].Owner);

    /// <summary>A digit that is neither of the two that are asked for.</summary>
    int Other => Enumerable.Range(1, 9).First(digit => digit != gate.m_TestX && digit != gate.m_TestY);

    [Fact]
    public void Two_numbers_stand_there_as_words_and_their_digits_in_this_order_open_the_gate()
    {
        string[] words = ["One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];
        Assert.Equal((words[gate.m_TestX - 1], words[gate.m_TestY - 1]), (gate.m_X.Text, gate.m_Y.Text));

        Tap(gate.m_TestX);
        Tap(gate.m_TestY);
        shell.Game.Run(0.4);
        Assert.Equal(0, passed); // the second digit is still on its way back
        shell.Game.Run(0.1);
        Assert.Equal(1, passed);
        Assert.False(gate.IsOpened || gate.m_Root.Active || gate.m_Quad.Active);
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(0.4)]
    public void Who_clicks_everything_twice_passes_too(double pause)
    {
        // The repeated tap comes at most 0.4 seconds after the first and must be swallowed. After
        // 0.5 seconds, as in the "first first" case below, the same digit counts as the second
        // answer.
        foreach (var digit in (int[])[gate.m_TestX, gate.m_TestY])
            for (var clicks = 0; clicks < 2; clicks++)
            {
                Tap(digit);
                shell.Game.Run(pause);
            }
        shell.Game.Run(0.5);

        Assert.Equal(1, passed);
    }

    [Theory]
    [InlineData("second first")]
    [InlineData("first first")]
    [InlineData("other first")]
    public void Any_other_pair_asks_for_two_new_numbers(string taps)
    {
        // A copy is needed, because a wrong pair makes the gate overwrite both fields.
        var asked = (gate.m_TestX, gate.m_TestY);
        foreach (var tap in taps.Split(' '))
        {
            Tap(tap switch { "first" => asked.m_TestX, "second" => asked.m_TestY, _ => Other });
            shell.Game.Run(0.5);
        }
        Assert.NotEqual(asked, (gate.m_TestX, gate.m_TestY));

        // The tap before this one was the first digit in all three cases, so the last two taps now
        // form the right pair. The gate must still refuse, since the wrong pair has ended that
        // question.
        Tap(asked.m_TestY);
        shell.Game.Run(0.5);
        Assert.Equal(0, passed);
        Assert.True(gate.IsOpened);
    }

    [Fact]
    public void The_two_numbers_always_differ()
    {
        var seen = new HashSet<(int, int)>();
        for (var i = 0; i < 2000; i++)
        {
            gate.Randomize();
            seen.Add((gate.m_TestX, gate.m_TestY));
        }
        // Nine first digits with eight different second ones make 9 * 8 = 72 ordered pairs. At
        // 2000 draws a pair comes up about 28 times on average, so a missing one points to a fault
        // and not to bad luck.
        Assert.Equal(72, seen.Count);
        Assert.DoesNotContain(seen, static pair => pair.Item1 == pair.Item2 || pair.Item1 is < 1 or > 9 || pair.Item2 is < 1 or > 9);
    }

    [Theory]
    [InlineData("close button")]
    [InlineData("escape")]
    [InlineData("beside")]
    public void Nothing_that_waited_survives_a_close(string way)
    {
        // The gate is closed while this digit is still on its way. Reopening waits a whole second,
        // long enough for a leftover digit to be counted if the close had not dropped it.
        Tap(gate.m_TestX);
        if (way == "escape")
            shell.Game.Strike(Key.Escape);
        else
            shell.Game.Tap(way == "beside" ? new Vector3(-8, 4, 0) : gate.m_Root.Child("Board/Close").Position);
        Assert.False(gate.IsOpened);

        Open();
        Assert.Equal((0, -1), (gate.m_NbTestsSinceRandomize, gate.m_PrecValue));
        Assert.Equal(0, passed);
    }

    [Fact]
    public void A_tap_on_the_board_does_not_close_the_gate_even_while_it_grows()
    {
        gate.Reset();
        gate.Open(() => passed++, "ParentsCorner");
        // A single step leaves the board at the very start of its growth when the tap comes.
        shell.Game.Step();
        shell.Game.Tap(new Vector3(3.5f, -1, 0));
        Assert.True(gate.IsOpened);
    }

    [Fact]
    public void A_gate_that_was_closed_while_it_grew_grows_anew()
    {
        gate.Open(() => passed++, "ParentsCorner");
        shell.Game.Run(0.6);
        gate.Reset();
        gate.Open(() => passed++, "ParentsCorner");
        shell.Game.Run(0.22); // by now the first growth would be over
        // Only 0.22 seconds of the new growth have passed, so the board is between small and full.
        // Had the first growth gone on, it would be 0.82 seconds old.
        Assert.InRange(gate.m_Root.LocalScale.X, 0.3f, 0.8f);
    }
}
