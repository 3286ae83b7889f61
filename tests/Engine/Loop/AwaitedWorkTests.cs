using System.Reactive.Linq;
using System.Reactive.Subjects;

namespace Quillfen.Tallyvale.Tests;

public sealed class AwaitedWorkTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly Owner owner = new();
    readonly List<string> heard = [];

    public AwaitedWorkTests() => game.Add(new("Thing") { owner });

    static CancellationToken Never => CancellationToken.None;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_flow_ends_with_its_component_and_cleans_up(bool wholeObject)
    {
        owner.Run(async token =>
        {
            try
            {
                await After.Seconds(1, token);
                heard.Add("went on");
            }
            finally
            {
                heard.Add("cleaned up");
            }
        });

        (wholeObject ? owner.Owner.Destroy : (Action)owner.Destroy)();
        game.Run(2);

        Assert.Equal(["cleaned up"], heard);
        Assert.True(owner.LifeToken.IsCancellationRequested);
    }

    [Fact]
    public void An_answer_on_its_way_to_the_main_loop_does_not_reach_a_destroyed_component()
    {
        var work = new TaskCompletionSource<string>();
        owner.Run(async token => heard.Add(await work.Task.Within(token)));

        OnAnotherThread(() => work.SetResult("answer"));
        owner.Owner.DestroyNow();
        game.Step(3);

        Assert.Empty(heard);
    }

    [Theory]
    [InlineData(4, true)]
    [InlineData(6, false)]
    public void The_program_stays_for_its_last_work_but_not_for_ever(int seconds, bool isDone)
    {
        game.World.Application.Ending.Subscribe(lastWork => lastWork.Add(Work()));

        game.Close();

        Assert.Equal(isDone, heard.Count == 1);

        async Task Work()
        {
            var end = Clock.UtcNow.AddSeconds(seconds);
            await After.Until(() => Clock.UtcNow >= end);
            heard.Add("done");
        }
    }

    [Fact]
    public void A_failing_flow_is_logged_with_the_path()
    {
        owner.Run(_ => throw new InvalidOperationException());

        Assert.Contains("Thing", Assert.Throws<GameFaultException>(() => game.Step()).Message);
    }

    [Fact]
    public void A_subscription_outlives_a_fault_and_ends_with_its_component()
    {
        using var news = new Subject<string>();
        game.ExpectFault("Thing");
        news.Subscribe(owner, text => heard.Add(text == "bad" ? throw new InvalidOperationException() : text));

        news.OnNext("bad");
        news.OnNext("good");
        owner.Owner.DestroyNow();

        Assert.Equal(["good"], heard);
        Assert.False(news.HasObservers);
    }

    [Fact]
    public void Values_from_another_thread_arrive_in_order_on_the_main_loop()
    {
        using var news = new Subject<string>();
        var mainThread = Environment.CurrentManagedThreadId;
        news.ObserveOn(game.World.Scheduler).Subscribe(text => heard.Add(Environment.CurrentManagedThreadId == mainThread ? text : "elsewhere"));

        OnAnotherThread(() => Array.ForEach(["one", "two"], news.OnNext));
        game.Step(5);

        Assert.Equal(["one", "two"], heard);
    }

    [Fact]
    public void A_pause_holds_a_limit_on_game_time_but_not_one_on_the_wall_clock()
    {
        using TimeLimit onGame = TimeLimit.OnGameTime(1, Never), onWall = TimeLimit.OnWallClock(TimeSpan.FromHours(1), Never);
        game.World.SetPaused(true);
        game.Run(2);
        game.WallClock.RingTimers();
        Assert.True(SpinWait.SpinUntil(() => { game.Step(); return onWall.Token.IsCancellationRequested; }, 30_000));
        Assert.True(onWall.HasExpired);

        game.World.SetPaused(false);
        game.Run(0.9);
        Assert.False(onGame.Token.IsCancellationRequested);
        game.Run(0.2);
        Assert.True(onGame is { HasExpired: true, Token.IsCancellationRequested: true });
    }

    [Fact]
    public void A_limit_that_was_cancelled_or_disposed_of_never_expires()
    {
        using TimeLimit cancelled = TimeLimit.OnGameTime(1, owner.LifeToken), disposed = TimeLimit.OnGameTime(1, Never);

        owner.Destroy();
        disposed.Dispose();
        game.Run(2);

        Assert.True(cancelled is { HasExpired: false, Token.IsCancellationRequested: true });
        Assert.True(disposed is { HasExpired: false, Token.IsCancellationRequested: false });
    }

    static void OnAnotherThread(Action work)
    {
        var thread = new Thread(() => work());
        thread.Start();
        thread.Join();
    }

    sealed class Owner : Component;
}
