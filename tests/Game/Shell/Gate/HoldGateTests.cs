/*
 * Checks a gate that opens when a finger has rested on it for three seconds. The constructor puts
 * the gate, its touch part, a collider and a sprite on one object and opens it with a callback
 * that sets hasPassed. The tests then press, let time run and read that flag.
 */
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class HoldGateTests : IDisposable
{
    readonly ShellGame shell = new();
    readonly AgeGatePopUp gate = new() { m_Tch = new() };
    bool hasPassed;

    public HoldGateTests()
    {
        shell.Game.Add(new("Gate") { gate, gate.m_Tch!, new BoxCollider(4, 4), new Sprite() });
        shell.Game.Step();
        gate.Open(() => hasPassed = true, "ParentsCorner");
        shell.Game.Step();
    }

    public void Dispose() => shell.Dispose();

    [Theory]
    [InlineData(2.9, false)]
    [InlineData(3.1, true)]
    public void Three_seconds_under_a_finger_open_the_gate(double seconds, bool opens)
    {
        shell.Game.Press(default);
        shell.Game.Run(seconds);
        shell.Game.Release();
        // The second after the release shows that 2.9 seconds do not ripen into a pass later.
        shell.Game.Run(1);
        Assert.Equal(opens, hasPassed);
        Assert.False(gate.IsOpened);
        Assert.False(gate.Get<Sprite>()!.Enabled || gate.Get<Collider>()!.Enabled);
    }

    [Fact]
    public void A_hold_that_a_lost_focus_has_ended_opens_nothing()
    {
        shell.Game.Press(default);
        // The finger is not lifted here, so the 4 seconds would be enough if the hold outlived the
        // pause.
        shell.Game.World.SetPaused(true);
        shell.Game.World.SetPaused(false);
        shell.Game.Run(4);
        Assert.False(hasPassed);
    }
}
