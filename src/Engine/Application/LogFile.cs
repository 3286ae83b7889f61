namespace Quillfen.Engine;

/// <summary>Writes the log to the console and to a file, and keeps the file of the run before.</summary>
public sealed class LogFile : IDisposable
{
    /// <summary>A fault that comes in every frame would fill the disk within days, and its first lines tell all.</summary>
    const long MostBytes = 10_000_000;

    readonly StreamWriter? file;

    public LogFile(string folder)
    {
        Log.Written += Write;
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
        var text = $"{Clock.LocalNow:HH:mm:ss.fff} {line}";
        try
        {
            Console.WriteLine(text);
            file?.WriteLine(text);
        }
        catch (IOException) { } // a full disk or a closed console: the game goes on without this line
    }

    public void Dispose()
    {
        Log.Written -= Write;
        file?.Dispose();
    }
}
