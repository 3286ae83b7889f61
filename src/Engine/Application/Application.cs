using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Reactive;
using System.Reflection;

namespace Quillfen.Engine;

/// <summary>The program as the system sees it: its folder, its language, and whether it is looked at.</summary>
public sealed class Application(string dataFolder, CultureInfo language)
{
    /// <summary>How long the program may go on without its window.</summary>
    public static readonly TimeSpan LongestEnd = TimeSpan.FromSeconds(5);

    readonly Notice<bool> paused = new("paused"), focused = new("focused");
    readonly Notice<Unit> quitting = new("quitting");
    readonly Notice<List<Task>> ending = new("ending");
    readonly List<Task> lastWork = [];
    readonly Notice<string> linkActivated = new("link activated"), pageMissed = new("page missed");

    public string DataFolder { get; } = dataFolder;

    /// <summary>The language that the system speaks with its user.</summary>
    public CultureInfo Language { get; } = language;

    public string Version { get; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "0.0.0";

    /// <summary>Whether this is a developer's build.</summary>
    public bool IsDebugBuild { get; } = Assembly.GetEntryAssembly()?.GetCustomAttribute<DebuggableAttribute>() is { IsJITOptimizerDisabled: true };

    /// <summary>Whether a developer's tool runs the game.</summary>
    public bool IsEditor { get; set; } = Debugger.IsAttached;

    /// <summary>The system that the game runs on; a test can name another.</summary>
    public Platform Platform { get; set; } =
        OperatingSystem.IsWindows() ? Platform.Windows
        : OperatingSystem.IsMacOS() ? Platform.Mac
        : OperatingSystem.IsLinux() ? Platform.Linux
        : OperatingSystem.IsAndroid() ? Platform.Android
        : OperatingSystem.IsIOS() || OperatingSystem.IsTvOS() ? Platform.IPhone
        : Platform.Other;

    /// <summary>Only on Android.</summary>
    public IAndroidActivity? Android { get; set; }

    /// <summary>Only on Android.</summary>
    public IAndroidBridge? AndroidBridge { get; set; }

    /// <summary>The link that started the program: the system hands it over as an argument. Empty without one.</summary>
    public string LaunchUrl { get; set; } = Environment.GetCommandLineArgs().Skip(1).FirstOrDefault(static argument => argument.Contains("://")) ?? "";

    public bool IsPaused { get; private set; }
    public bool HasQuit { get; private set; }

    /// <summary>Shows a web page in the system's browser. A game without a window only notes the address.</summary>
    public Action<string> OpenPage { get; set; } = Browser.Open;

    /// <summary>The address of a page that no browser has shown.</summary>
    public IObservable<string> PageMissed => pageMissed;

    /// <summary>Whether the machine is on any network. A game without a window always is, unless its test says otherwise.</summary>
    public Func<bool> IsInternetReachable { get; set; } = static () => NetworkInterface.GetIsNetworkAvailable();

    /// <summary>What the report of a crash is to say besides the failure.</summary>
    public Dictionary<string, string> CrashMetadata { get; } = [];

    /// <summary>Whether the game itself asked to end.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>True when the game stops being played, false when it goes on.</summary>
    public IObservable<bool> Paused => paused;
    public IObservable<bool> Focused => focused;
    public IObservable<Unit> Quitting => quitting;

    /// <summary>All is saved and the window goes. The program stays for the work that a listener adds, but not for longer than <see cref="LongestEnd"/>.</summary>
    public IObservable<List<Task>> Ending => ending;

    internal bool HasLastWork => lastWork.Exists(static work => !work.IsCompleted);

    /// <summary>A link that reaches the program while it runs.</summary>
    public IObservable<string> LinkActivated => linkActivated;

    /// <summary>For the system's side: a desktop starts the program anew instead.</summary>
    public void ActivateLink(string link) => linkActivated.Tell(link);

    /// <summary>Ends the program after this frame, as if its window were closed.</summary>
    public void Quit() => IsQuitting = true;

    /// <summary>For whoever opens the pages.</summary>
    public void MissPage(string address) => pageMissed.Tell(address);

    internal void SetPaused(bool value)
    {
        IsPaused = value;
        paused.Tell(value);
        focused.Tell(!value);
    }

    internal void SetQuit()
    {
        HasQuit = true;
        quitting.Tell(default);
        ending.Tell(lastWork);
        foreach (var work in lastWork)
            work.Forget("the last work");
    }
}
