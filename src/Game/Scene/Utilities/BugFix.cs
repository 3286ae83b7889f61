using System.Diagnostics.CodeAnalysis;

namespace Quillfen.Tallyvale.Utilities;

/// <summary>Reports our own mistakes: after a report the game goes on, a failure ends the call.</summary>
public static class BugFix
{
    static readonly HashSet<string> m_ReportedIDs = [];

    public static void Report(string message) => Log.Fault(new InvalidOperationException(message), "report");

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

    public static void FailIf([DoesNotReturnIf(true)] bool condition, string message)
    {
        if (condition)
            throw new InvalidOperationException(message);
    }

    public static void FailIfNull([NotNull] object? reference, string message) => FailIf(reference == null, message);
}
