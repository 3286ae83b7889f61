namespace Quillfen.Engine;

/// <summary>Writes the log to a file, and its warnings to the console too. The file of the run before is kept.</summary>
public sealed class LogFile : IDisposable
{
    /// <summary>A fault that comes in every frame would fill the disk within days, and its first lines tell all.</summary>
    const long MostBytes = 10_000_000;

    readonly StreamWriter? file;

    public LogFile(string folder)
    {
        Log.Written += Write;
        AppDomain.CurrentDomain.UnhandledException += WriteEnd;
        var path = Path.Combine(folder, "log.txt");
        try
        {
            if (File.Exists(path))
                File.Move(path, Path.Combine(folder, "log-before.txt"), overwrite: true);
            // Unbuffered: a line that a full disk refused must not come up again when the file is closed.
            file = new(PrivateFiles.Open(path, FileMode.Create, bufferSize: 0)) { AutoFlush = true };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"There will be no log file: {e.Message}");
        }
    }

    void Write(LogLine line)
    {
        if (file is { BaseStream.Position: > MostBytes })
            return;
        var text = TextOf(line);
        TryWrite(file, text);
        if (line.Level > LogLevel.Info) // who plays need not read how the game goes
            TryWrite(Console.Out, text);
    }

    // The runtime tells it to the console only, and a game that was started by its icon has none.
    void WriteEnd(object sender, UnhandledExceptionEventArgs end) =>
        TryWrite(file, TextOf(new(LogLevel.Fault, "the program breaks off", end.ExceptionObject as Exception)));

    static string TextOf(LogLine line) => $"{Clock.LocalNow:HH:mm:ss.fff} {line}";

    static void TryWrite(TextWriter? target, string text)
    {
        try
        {
            target?.WriteLine(text);
        }
        catch (IOException) { } // a full disk or a closed console: the game goes on without this line
    }

    public void Dispose()
    {
        Log.Written -= Write;
        AppDomain.CurrentDomain.UnhandledException -= WriteEnd;
        file?.Dispose();
    }
}
