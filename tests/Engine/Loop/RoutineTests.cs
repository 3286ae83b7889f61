namespace Quillfen.Engine.Tests;

public class RoutineTests
{
    sealed class Owner : Component;

    readonly List<string> steps = [];

    IEnumerator<Wait?> Inner()
    {
        steps.Add("inner");
        yield return null;
        steps.Add("inner end");
    }

    IEnumerator<Wait?> Outer()
    {
        steps.Add("begin");
        yield return Wait.For(Inner());
        steps.Add("after inner");
        yield return Wait.Seconds(0.5f);
        steps.Add("after pause");
        yield return Wait.EndOfFrame;
        steps.Add("end of frame");
    }

    [Fact]
    public void A_routine_waits_for_frames_seconds_and_other_steps()
    {
        using var game = new HeadlessGame();
        var owner = game.Add(new("owner")).With(new Owner());
        var routine = owner.Run(Outer());
        Assert.Equal(["begin", "inner"], steps);
        game.Step();
        Assert.Equal(["inner end", "after inner"], steps[2..]);
        game.Run(0.4);
        Assert.Equal(4, steps.Count);
        game.Run(0.15);
        Assert.Equal(["after pause", "end of frame"], steps[4..]);
        Assert.False(routine.IsRunning);
    }

    [Fact]
    public void Stepped_by_hand_it_ignores_its_waits()
    {
        var routine = Outer();
        for (var i = 0; i < 3; i++)
            Assert.True(routine.MoveNext());
        Assert.False(routine.MoveNext());
    }

    [Fact]
    public void Awaited_flows_go_on_in_the_frame_and_can_be_cancelled()
    {
        using var game = new HeadlessGame();
        using var cancellation = new CancellationTokenSource();
        var flow = Flow(cancellation.Token);
        game.Run(0.9);
        Assert.Empty(steps);
        game.Run(0.2);
        Assert.Equal(["one second"], steps);
        cancellation.Cancel();
        Assert.True(flow.IsCanceled);

        async Task Flow(CancellationToken token)
        {
            await After.Seconds(1, token);
            steps.Add("one second");
            await After.Seconds(1, token);
            steps.Add("never");
        }
    }
}
