namespace Quillfen.Tallyvale.Utilities;

/// <summary>Reports our own mistakes: the game goes on after a report and stops the call after a failure.</summary>
public static class BugFix
{
    static readonly HashSet<string> m_ReportedIDs = [];

    public static void Report(string message) => Log.Error(new InvalidOperationException(message).ToString());

    /// <summary>For what would otherwise fill the log in every frame.</summary>
    public static void ReportOnce(string id, string message)
    {
        if (m_ReportedIDs.Add(id))
            Report($"{id} : {message}");
    }

    public static void ReportIf(bool condition, string message)
    {
        if (condition)
            Report(message);
    }

    public static void FailIf(bool condition, string message)
    {
        if (condition)
            throw new InvalidOperationException(message);
    }

    public static void FailIfNull([NotNull] object? reference, string message)
    {
        if (reference == null)
            throw new InvalidOperationException(message);
    }
}
