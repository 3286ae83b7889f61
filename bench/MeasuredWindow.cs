/*
 * Runs the game and times its frames. Update adds up its milliseconds, Draw notes when drawing
 * starts, and EndDraw joins both with processor time and allocated bytes into a Frame. EndDraw
 * also steers the run: it polls the row's Prepare until the scene is playable, then records
 * frames, and quits when it has enough. Result needs a finished run, as it cuts off the first 60
 * frames.
 */
using System.Diagnostics;
using Microsoft.Xna.Framework;
using GameWindow = Quillfen.Engine.GameWindow;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The game's own window with a stopwatch in it. It closes itself when it has seen enough.</summary>
sealed class MeasuredWindow : GameWindow
{
    const int FramesPerSecond = 60, SkippedFrames = 60;

    readonly World world;
    readonly Row row;
    readonly List<Frame> frames = [];
    double secondsToFirstPicture, update;
    long drawingSince, bytesBefore;
    TimeSpan processorBefore;

    public MeasuredWindow(World world, Row row) : base(world, "Tallyvale")
    {
        (this.world, this.row) = (world, row);
        // Room for the whole run, 60 + 15 * 60 = 960 frames for a row of 15 seconds, so the list
        // need not grow while measuring.
        frames.Capacity = SkippedFrames + row.Seconds * FramesPerSecond;
        // To wait for the monitor is no work.
        ((GraphicsDeviceManager)Services.GetService<IGraphicsDeviceManager>()).SynchronizeWithVerticalRetrace = false;
    }

    public Measurement Result => new(frames[SkippedFrames..], secondsToFirstPicture, Environment.WorkingSet, Process.GetCurrentProcess().PeakWorkingSet64);

    protected override void Update(GameTime gameTime)
    {
        var start = Stopwatch.GetTimestamp();
        base.Update(gameTime);
        // Added, not assigned, since several updates can precede one picture; EndDraw sets the sum
        // back to zero.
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
        var (drawing, processor) = (Stopwatch.GetElapsedTime(drawingSince), Environment.CpuUsage.TotalTime);
        var frame = new Frame(update, drawing.TotalMilliseconds, (processor - processorBefore).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
        (update, processorBefore) = (0, processor);
        // Zero seconds stands for "not playable yet". Prepare comes last in the chain, so it is
        // asked only once the scene has roots and its pictures are shown, and no more after it has
        // said true.
        if (secondsToFirstPicture > 0 && !row.IsCovered())
            frames.Add(frame);
        else if (secondsToFirstPicture == 0 && world.Scenes.Active.Roots.Count > 0 && world.Pictures.AreShown && row.Prepare())
            secondsToFirstPicture = (Clock.LocalNow - Process.GetCurrentProcess().StartTime).TotalSeconds;
        if (frames.Count == SkippedFrames + row.Seconds * FramesPerSecond)
            world.Application.Quit();
        // Read last, so that what Prepare and the list of frames allocate above is not charged to
        // the next frame.
        bytesBefore = GC.GetAllocatedBytesForCurrentThread();
    }
}
