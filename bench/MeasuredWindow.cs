using System.Diagnostics;
using Microsoft.Xna.Framework;
using GameWindow = Quillfen.Engine.GameWindow;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The game's own window with a stopwatch in it. It closes itself when it has seen enough.</summary>
sealed class MeasuredWindow : GameWindow
{
    const int SkippedFrames = 60, MeasuredFrames = 900;

    readonly World world;
    readonly Func<bool> isPlayable;
    readonly List<Frame> frames = new(SkippedFrames + MeasuredFrames);
    double secondsToFirstPicture, update;
    long drawingSince, bytesBefore;

    public MeasuredWindow(World world, Func<bool> isPlayable) : base(world, "Tallyvale")
    {
        (this.world, this.isPlayable) = (world, isPlayable);
        // To wait for the monitor is no work.
        ((GraphicsDeviceManager)Services.GetService<IGraphicsDeviceManager>()).SynchronizeWithVerticalRetrace = false;
    }

    public Measurement Result => new(frames[SkippedFrames..], secondsToFirstPicture, Environment.WorkingSet);

    protected override void Update(GameTime gameTime)
    {
        var start = Stopwatch.GetTimestamp();
        base.Update(gameTime);
        update += Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    protected override void Draw(GameTime gameTime)
    {
        drawingSince = Stopwatch.GetTimestamp();
        base.Draw(gameTime);
    }

    protected override void EndDraw()
    {
        base.EndDraw(); // drawing by software happens here
        var frame = new Frame(update, Stopwatch.GetElapsedTime(drawingSince).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
        update = 0;
        if (secondsToFirstPicture > 0)
            frames.Add(frame);
        else if (world.Scenes.Active.Roots.Count > 0 && world.Pictures.AreShown && isPlayable())
            secondsToFirstPicture = (Clock.LocalNow - Process.GetCurrentProcess().StartTime).TotalSeconds;
        if (frames.Count == SkippedFrames + MeasuredFrames)
            world.Application.Quit();
        bytesBefore = GC.GetAllocatedBytesForCurrentThread();
    }
}
