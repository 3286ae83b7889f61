using Autofac;

namespace Quillfen.Engine;

/// <summary>
/// A whole game without a window, on a clock that counts frames: the same steps always give the same result.
/// A fault inside the game fails the step, unless it was expected.
/// </summary>
public sealed class HeadlessGame : IDisposable
{
    public const double FrameLength = 1 / 60.0;

    readonly string? ownDataFolder;
    readonly List<LogLine> lines = [];
    readonly List<string> expectedFaults = [];
    readonly List<WeakReference> roots = [];
    Vector2 pointer;

    public HeadlessGame(Action<ContainerBuilder>? install = null, string? contentFolder = null, string? dataFolder = null, int seed = 1,
        string language = "en", ISoundOutput? soundOutput = null)
    {
        dataFolder ??= ownDataFolder = Directory.CreateTempSubdirectory("headless-game-").FullName;
        Log.Written += lines.Add;
        Chance.Seed(seed);
        try
        {
            World = new(new()
            {
                DataFolder = dataFolder,
                ContentFolder = contentFolder,
                WallClock = WallClock,
                Install = install,
                Language = new(language),
                SoundOutput = soundOutput ?? new SilentOutput(),
            });
        }
        catch
        {
            CleanUp();
            throw;
        }
        World.Scenes.Loaded.Subscribe(scene => roots.AddRange(scene.Roots.Select(static root => new WeakReference(root))));
        World.Application.OpenPage = OpenedPages.Add;
        World.Application.IsInternetReachable = static () => true;
    }

    public World World { get; }
    public ManualClock WallClock { get; } = new();

    /// <summary>Web pages that the game has opened.</summary>
    public List<string> OpenedPages { get; } = [];

    /// <summary>Everything logged since the start.</summary>
    public IReadOnlyList<LogLine> Lines => lines;

    /// <summary>No frame begins while this holds. Frames take next to no time, so a limit in game time would else outrun any server.</summary>
    public Func<bool>? IsServerAnswering { get; set; }

    public SceneObject Add(SceneObject thing) => World.Scenes.Active.Add(thing);

    /// <summary>Lets this much time pass, frame by frame. While the game is paused, only the wall clock and awaited work go on.</summary>
    public void Run(double seconds) => Step((int)Math.Round(seconds / FrameLength));

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            if (IsServerAnswering != null)
                RealWaits.StandStillWhile(IsServerAnswering);
            WallClock.Advance(TimeSpan.FromSeconds(FrameLength));
            if (World.Application.IsPaused)
                World.StepPaused();
            else
                World.Step(FrameLength);
            ThrowFaults();
        }
    }

    /// <summary>Steps until something holds; fails when it takes longer than it may.</summary>
    public void RunUntil(Func<bool> condition, double atMost = 10)
    {
        for (var left = atMost; !condition(); left -= FrameLength)
        {
            if (left <= 0)
                throw new TimeoutException($"Not within {atMost} seconds of game time.");
            Step();
        }
    }

    /// <summary>Loads a scene alone and plays its first frame.</summary>
    public Scene Load(string name)
    {
        var load = World.Scenes.Load(name);
        RunUntil(() => load.IsCompleted);
        return load.GetAwaiter().GetResult();
    }

    /// <summary>Closes the window, and steps until the last work is done or its time is up.</summary>
    public void Close()
    {
        World.Close();
        for (var left = Application.LongestEnd.TotalSeconds; left > 0 && World.Application.HasLastWork; left -= FrameLength)
            Step();
    }

    /// <summary>Roots of scenes that are gone, but that something still holds in memory.</summary>
    public List<string> FindLeftovers()
    {
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        return [.. roots.Select(static root => root.Target).OfType<SceneObject>().Where(static root => !root.IsAlive).Select(static root => root.Name)];
    }

    /// <summary>From now on a fault whose text holds this is no failure.</summary>
    public void ExpectFault(string text) => expectedFaults.Add(text);

    // Hands: a world point is where the main camera shows it.

    /// <summary>The finger that does what follows; without one it is the mouse.</summary>
    public int? Finger { get; set; }

    /// <summary>Does the same with one finger and then with another.</summary>
    public void WithTwoFingers(Action act)
    {
        foreach (var finger in (int[])[1, 2])
        {
            Finger = finger;
            act();
        }
    }

    public void Press(Vector3 point)
    {
        MoveTo(point);
        if (Finger is not { } finger)
            World.Input.PressMouse();
        else if (World.Input.Touches.All(touch => touch.Id != finger))
            World.Input.ReportTouch(finger, TouchPhase.Began, pointer);
        Step();
    }

    public void MoveTo(Vector3 point)
    {
        pointer = Camera.Main.WorldToScreen(point);
        if (Finger is { } finger)
            World.Input.ReportTouch(finger, TouchPhase.Moved, pointer);
        else
            World.Input.MoveMouse(pointer);
    }

    public void Release()
    {
        if (Finger is { } finger)
            World.Input.ReportTouch(finger, TouchPhase.Ended, pointer);
        else
            World.Input.ReleaseMouse();
        Step();
    }

    public void Tap(Vector3 point)
    {
        Press(point);
        Release();
    }

    public void Tap(SceneObject thing) => Tap(thing.Position);

    /// <summary>Presses, moves evenly for some seconds and lets go.</summary>
    public void Drag(Vector3 from, Vector3 to, double seconds = 0.25)
    {
        Press(from);
        var steps = Math.Max(1, (int)Math.Round(seconds / FrameLength));
        for (var i = 1; i <= steps; i++)
        {
            MoveTo(Vector3.Lerp(from, to, (float)i / steps));
            Step();
        }
        Release();
    }

    /// <summary>Holds a key down for one frame.</summary>
    public void Strike(Key key)
    {
        World.Input.Press(key);
        Step();
        World.Input.Release(key);
        Step();
    }

    public void Dispose()
    {
        World.Dispose();
        CleanUp();
        ThrowFaults();
    }

    void CleanUp()
    {
        Log.Written -= lines.Add;
        if (ownDataFolder != null)
            Directory.Delete(ownDataFolder, recursive: true);
    }

    int checkedLines;

    void ThrowFaults()
    {
        for (; checkedLines < lines.Count; checkedLines++)
        {
            var line = lines[checkedLines];
            if (line.Level == LogLevel.Fault && !expectedFaults.Exists(line.ToString().Contains))
            {
                checkedLines++;
                throw new GameFaultException(line.Text, line.Exception);
            }
        }
    }
}

/// <summary>A fault that ended a call inside a headless game.</summary>
public sealed class GameFaultException(string where, Exception? cause) : Exception($"Fault in {where}: {cause?.Message}", cause);

/// <summary>A wall clock that goes only when it is told to.</summary>
public sealed class ManualClock : TimeProvider
{
    readonly List<ITimer> timers = [];
    TimeSpan running;

    /// <summary>Who sets it changes the date: stopwatches do not notice.</summary>
    public DateTime Now { get; set; } = new(2026, 5, 4, 9, 0, 0, DateTimeKind.Utc);

    public void Advance(TimeSpan time) => (Now, running) = (Now + time, running + time);

    /// <summary>The computer sleeps: the date goes on, stopwatches do not.</summary>
    public void Suspend(TimeSpan time) => Now += time;

    /// <summary>Lets every running <see cref="TimeLimit.OnWallClock"/> run out. Nothing else does: a crowded machine must not look like a silent server.</summary>
    public void RingTimers()
    {
        lock (timers)
            timers.RemoveAll(static timer => !timer.Change(TimeSpan.Zero, Timeout.InfiniteTimeSpan));
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = base.CreateTimer(callback, state, Timeout.InfiniteTimeSpan, period);
        lock (timers)
            timers.Add(timer);
        return timer;
    }

    public override DateTimeOffset GetUtcNow() => new(Now);
    public override long GetTimestamp() => running.Ticks;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
}
