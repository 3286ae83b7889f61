namespace Zumlo.Family;

/// <summary>For logs that cut long lines off. Nothing in the game uses this class.</summary>
public static class LogSplitUtility
{
    const int LongestLine = 1000;

    public static void Log(string text, Action<string> log)
    {
        for (; text.Length > LongestLine; text = text[LongestLine..])
            log(text[..LongestLine]);
        log(text);
    }
}
