using System.Reactive.Subjects;

namespace Quillfen.Engine;

/// <summary>The program as the system sees it: its folder, its language, and whether it is looked at.</summary>
public sealed class ApplicationInfo(string dataFolder) : IDisposable
{
    readonly Subject<bool> paused = new(), focused = new();
    readonly Subject<System.Reactive.Unit> quit = new();

    public string DataFolder { get; } = dataFolder;
    public bool IsPaused { get; private set; }
    public bool HasQuit { get; private set; }

    /// <summary>True when the game stops being played, false when it goes on.</summary>
    public IObservable<bool> Paused => paused;
    public IObservable<bool> Focused => focused;
    public IObservable<System.Reactive.Unit> Quitting => quit;

    internal void SetPaused(bool value)
    {
        IsPaused = value;
        paused.OnNext(value);
        focused.OnNext(!value);
    }

    internal void SetQuit()
    {
        HasQuit = true;
        quit.OnNext(default);
    }

    public void Dispose()
    {
        paused.Dispose();
        focused.Dispose();
        quit.Dispose();
    }
}
