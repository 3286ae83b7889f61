using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json.Nodes;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The real program with a window on a virtual screen and an empty data folder.</summary>
public sealed class PlayedGame : IDisposable
{
    readonly DirectoryInfo data = Directory.CreateTempSubdirectory("played-game-");
    readonly string[] command;
    Process program;
    string window;

    /// <summary>Without a scene it starts as it does for a child. The program may follow settings of its environment.</summary>
    public PlayedGame(VirtualScreen screen, string? scene = null, string edition = "home", params string[] program)
    {
        Screen = screen;
        command = [.. program.Length > 0 ? program : ["dotnet", Path.Combine(AppContext.BaseDirectory, "Tallyvale.dll")], "--edition", edition];
        if (scene != null)
            command = [.. command, "--scene", scene];
        Start();
    }

    [MemberNotNull(nameof(program), nameof(window))]
    void Start()
    {
        Environment.SetEnvironmentVariable("TALLYVALE_DATA", data.FullName);
        // Tests that run in the background are deaf to Ctrl-C and hang-up, and the game would inherit that.
        program = Screen.Start("env", ["--default-signal=INT,HUP", .. command]);
        // Unread, a full pipe would stop the program.
        program.BeginOutputReadLine();
        program.BeginErrorReadLine();
        window = WaitFor(() => Screen.Do("search", "--onlyvisible", "--name", "^Tallyvale$"), static found => found != "");
        Assert.True(window != "", $"The game opened no window. {Saved("log.txt")}");
        OpenedAs = Geometry;
        Place(1280, 720);
        WaitFor(() => Screen.PixelAt(640, 480), static colour => colour != "000000");
    }

    public VirtualScreen Screen { get; }

    /// <summary>Where the window was, and how large, before the tests gave it their own size.</summary>
    public string OpenedAs { get; private set; } = "";

    /// <summary>Where the window is now, and how large.</summary>
    public string Geometry => Screen.Do("getwindowgeometry", window);

    /// <summary>What the development scene of the window wrote down. A second reader of the preferences would take what the game has half written for damaged.</summary>
    public string Diary => Saved("preferences.json") is { Length: > 0 } preferences ? (string?)JsonNode.Parse(preferences)!["diary"] ?? "" : "";

    /// <summary>The text of a file in the data folder, empty as long as there is none.</summary>
    public string Saved(string file) => Path.Combine(data.FullName, file) is var path && File.Exists(path) ? File.ReadAllText(path) : "";

    /// <summary>Whether the program has loaded this file of its own.</summary>
    public bool HasLoaded(string library) => File.ReadAllText($"/proc/{program.Id}/maps").Contains($"/{library}");

    public void Place(int width, int height) =>
        Screen.Do("windowmove", window, "0", "0", "windowsize", "--sync", window, Text(width), Text(height), "windowfocus", window);

    /// <summary>Moves the window as somebody does who drags it by its frame.</summary>
    public void Move(int x, int y) => Screen.Do("windowmove", "--sync", window, Text(x), Text(y));

    /// <summary>Turns to another program, whose windows lie beside this one.</summary>
    public void LookAside() => Screen.Do("windowfocus", "1");

    public void Click(int x, int y) => Screen.Do("mousemove", Text(x), Text(y), "click", "1");

    public void Minimise() => Screen.Do("windowunmap", window);
    public void Restore() => Screen.Do("windowmap", "--sync", window, "windowfocus", window);
    public void Close() => Screen.Close(window);
    public void DragOver() => Screen.DragOver(window);

    /// <summary>Takes the window away without asking, which an X server allows everybody.</summary>
    public void TakeWindow() => Screen.Do("windowclose", window);

    /// <summary>Closes the window, and opens the game again on the same data folder.</summary>
    public void Restart()
    {
        Close();
        Assert.Equal(0, End());
        program.Dispose();
        Start();
    }

    /// <summary>Starts the program once more on the same data folder. It must end by itself.</summary>
    public (int Code, string Complaint) StartSecond(params string[] arguments)
    {
        using var second = Screen.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tallyvale.dll"), .. arguments]);
        if (!second.WaitForExit(TimeSpan.FromSeconds(60)))
            second.Kill();
        var complaint = second.StandardError.ReadToEnd().Trim();
        second.WaitForExit();
        return (second.ExitCode, complaint);
    }

    /// <summary>What the program offers to somebody who names a scene that there is not.</summary>
    public static string[] ScenesOf(VirtualScreen screen, string edition)
    {
        using var running = new PlayedGame(screen, "Window", edition);
        running.Close();
        running.End();
        return running.StartSecond("--edition", edition, "--scene", "None").Complaint.Split("There are: ")[1].Split(", ");
    }

    /// <summary>From now on the program gets no time for so long, as on a busy computer.</summary>
    public void Hold(int seconds) => Screen.Start("sh", "-c", $"kill -STOP {program.Id}; sleep {Text(seconds)}; kill -CONT {program.Id}").Dispose();

    public void Signal(string name) => Screen.Start("sh", "-c", $"kill -{name} {program.Id}").WaitForExit();

    /// <summary>The exit code once the program has ended by itself.</summary>
    public int End()
    {
        Assert.True(program.WaitForExit(TimeSpan.FromSeconds(60)), "The program does not end.");
        return program.ExitCode;
    }

    /// <summary>Asks again until the answer is right; returns the last answer in any case.</summary>
    public static string WaitFor(Func<string> ask, Predicate<string> isRight)
    {
        var patience = Stopwatch.StartNew();
        while (true)
        {
            var answer = ask();
            if (isRight(answer) || patience.Elapsed.TotalSeconds > 60)
                return answer;
            Thread.Sleep(20);
        }
    }

    public static void Expect(string expected, Func<string> ask) => Assert.Equal(expected, WaitFor(ask, answer => answer == expected));

    public void Dispose()
    {
        if (!program.HasExited)
            program.Kill();
        program.WaitForExit();
        program.Dispose();
        data.Delete(recursive: true);
    }

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
