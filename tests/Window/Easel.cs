using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A window on a virtual screen that belongs to the tests themselves: they draw into it and read its pixels.</summary>
public sealed partial class Easel : IDisposable
{
    public const int Width = 1280, Height = 720;

    readonly VirtualScreen screen = new();
    readonly BlockingCollection<Task> work = [];

    // OpenGL listens to one thread only.
    readonly Thread painter;
    Game? window;

    public Easel()
    {
        // What .NET sets in the environment, native libraries do not see.
        _ = SetVariable("DISPLAY", screen.Name, 1);
        _ = SetVariable("SDL_VIDEODRIVER", "x11", 1);
        painter = new(() =>
        {
            foreach (var task in work.GetConsumingEnumerable())
                task.RunSynchronously(TaskScheduler.Default);
            window?.GraphicsDevice.Present(); // Mesa never ends while it still draws
            window?.Dispose();
        });
        painter.Start();
    }

    public VirtualScreen Screen => screen;

    public Task Use(Action<GraphicsDevice> paint) => OnItsThread(() => paint((window ??= Open()).GraphicsDevice));

    /// <summary>For a test that opens a window itself.</summary>
    public async Task OnItsThread(Action draw)
    {
        var task = new Task(draw, TaskCreationOptions.RunContinuationsAsynchronously);
        work.Add(task);
        await task;
    }

    public void Dispose()
    {
        work.CompleteAdding();
        painter.Join();
        work.Dispose();
        screen.Dispose();
    }

    static Game Open()
    {
        var window = new Game();
        _ = new GraphicsDeviceManager(window) { PreferredBackBufferWidth = Width, PreferredBackBufferHeight = Height, GraphicsProfile = GraphicsProfile.HiDef };
        window.RunOneFrame();
        return window;
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int overwrite);
}
