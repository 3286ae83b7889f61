namespace Quillfen.Engine;

public enum LogLevel { Info, Warning, Error, Fault }

/// <summary>One line of the log. A fault carries the exception that ended a call.</summary>
public sealed record LogLine(LogLevel Level, string Text, Exception? Exception = null)
{
    public override string ToString() => Exception == null ? $"{Level}: {Text}" : $"{Level}: {Text}: {Exception}";
}

/// <summary>
/// The one log of the program: whoever wants to read along subscribes to <see cref="Written"/>. Only the game's own thread writes.
/// Work on another one hands over what went wrong, as its result or through <see cref="MainLoop"/>.
/// </summary>
public static class Log
{
    public static event Action<LogLine>? Written;

    public static void Info(string text) => Write(new(LogLevel.Info, text));
    public static void Warning(string text) => Write(new(LogLevel.Warning, text));
    public static void Error(string text) => Write(new(LogLevel.Error, text));

    /// <summary>An exception nobody caught: it ended only the call that <paramref name="where"/> names.</summary>
    public static void Fault(Exception exception, string where) => Write(new(LogLevel.Fault, where, exception));

    /// <summary>For a failure that the flow survives. Networks, servers and files do fail, and one line tells it; a mistake of ours is a fault all the same.</summary>
    public static void Failure(Exception exception, string line, LogLevel level = LogLevel.Info) =>
        Write(exception.GetBaseException() is ArgumentException or IndexOutOfRangeException or InvalidCastException or InvalidOperationException
            or KeyNotFoundException or NotSupportedException or NullReferenceException
            ? new(LogLevel.Fault, line, exception)
            : new(level, line));

    public static void Write(LogLine line) => Written?.Invoke(line);
}
