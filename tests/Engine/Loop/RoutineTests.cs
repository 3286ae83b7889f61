using System.Reactive.Linq;
using System.Reactive.Subjects;
using System.Runtime.CompilerServices;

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
        var owner = new Owner();
        game.Add(new("owner") { owner });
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
    public void A_hidden_object_runs_no_routine()
    {
        using var game = new HeadlessGame();
        var owner = new Owner();
        game.Add(new("hidden", active: false) { owner });
        Assert.False(owner.Run(Outer()).IsRunning);
        game.Step();
        Assert.Empty(steps);
    }

    [Fact]
    public void A_step_that_stops_its_own_routine_comes_to_its_end()
    {
        using var game = new HeadlessGame();
        var owner = new Owner();
        game.Add(new("owner") { owner });
        owner.Run(StopInside());
        game.Step(3);
        Assert.Equal(["kept for later", "cleaned up"], steps);

        IEnumerator<Wait?> StopInside()
        {
            var kept = string.Concat("kept ", "for later");
            try
            {
                yield return null;
                owner.StopRoutines();
                steps.Add(kept);
                yield return Wait.For(Inner());
                steps.Add("never");
            }
            finally
            {
                steps.Add("cleaned up");
            }
        }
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

    [Fact]
    public void A_game_that_is_left_open_for_days_keeps_its_pace()
    {
        using var game = new HeadlessGame();
        var owner = new Owner();
        game.Add(new("owner") { owner });
        var pulses = 0;
        owner.Run(Pulse());
        game.Run(3);
        var atFirst = pulses;
        Clock.Advance(TimeSpan.FromDays(20).TotalSeconds);
        game.Step();
        pulses = 0;
        game.Run(3);
        Assert.Equal(atFirst, pulses);

        IEnumerator<Wait?> Pulse()
        {
            for (; ; pulses++)
                yield return Wait.Seconds(0.04f);
        }
    }

    [Fact]
    public void Observables_wait_on_the_game_clock()
    {
        using var game = new HeadlessGame();
        using var typed = new Subject<string>();
        typed.Throttle(TimeSpan.FromSeconds(0.5), game.World.Scheduler).Subscribe(steps.Add);
        Observable.Return("late").Delay(TimeSpan.FromSeconds(2), game.World.Scheduler).Subscribe(steps.Add);
        using var ticks = Observable.Interval(TimeSpan.FromSeconds(0.9), game.World.Scheduler).Subscribe(tick => steps.Add($"{tick}"));

        typed.OnNext("a");
        game.Run(0.4);
        typed.OnNext("ab");
        game.Run(0.45);
        Assert.Empty(steps);
        game.Run(1.3);
        Assert.Equal(["0", "ab", "1", "late"], steps);
    }

    [Fact]
    public void Paused_frames_and_times_stand_still_but_awaited_work_goes_on()
    {
        using var game = new HeadlessGame();
        var owner = new Owner();
        game.Add(new("owner") { owner });
        owner.Run(Outer());
        game.World.SetPaused(true);
        Flow().Forget("flow");
        game.Step(2);
        Assert.Equal(["begin", "inner", "answered"], steps);
        Assert.Equal(0, Clock.RealTime);

        async Task Flow()
        {
            await Task.Yield();
            steps.Add("answered");
        }
    }

    [Fact]
    public void A_failure_that_nobody_awaited_is_logged()
    {
        using var game = new HeadlessGame();
        FailUnheard();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        game.Step();
        Assert.Contains(game.Lines, static line => line.ToString().Contains("nobody hears this", StringComparison.Ordinal));

        [MethodImpl(MethodImplOptions.NoInlining)]
        static void FailUnheard() => _ = Task.FromException(new InvalidOperationException("nobody hears this"));
    }
}
