using System.Globalization;

namespace Zumlo.Family;

/// <summary>Words, and the seconds of the film between which they are shown.</summary>
public abstract class SubtitleBlock(double from, double to, string text)
{
    public double From => from;
    public double To => to;
    public double Length => to - from;
    public string Text => text;
}

public sealed class VTTSubtitleBlock(double from, double to, string text) : SubtitleBlock(from, to, text)
{
    /// <summary>Stands for the time between two blocks.</summary>
    public static VTTSubtitleBlock Blank { get; } = new(0, 0, "");
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class SRTSubtitleBlock(int index, double from, double to, string text) : SubtitleBlock(from, to, text)
{
    /// <inheritdoc cref="VTTSubtitleBlock.Blank"/>
    public static SRTSubtitleBlock Blank { get; } = new(0, 0, 0, "");

    public int Index => index;
}

/// <summary>Reads the times and words of a subtitle file, passes over all else in it, and hands the blocks out as the film goes on.</summary>
public abstract class SubtitleParser<TBlock>(TBlock blank) where TBlock : SubtitleBlock
{
    Queue<TBlock> subtitles = [];

    public void LoadFromString(string text) => subtitles = new(Parse(new(text.Split(["\r\n", "\r", "\n"], StringSplitOptions.None))));

    public void LoadFromTextAsset(TextReader asset) => LoadFromString(asset.ReadToEnd());

    public void LoadFromResoucesPath(string path)
    {
        if (World.Current.Resources is var resources && resources.HasText(path) && resources.Text(path) is { } text)
            LoadFromString(text);
        else
            Log.Error($"Failed to load subtitle file:{path}");
    }

    /// <summary>The blank between two blocks, and null after the last. Time must not go back: what is over is forgotten, one block a call.</summary>
    public TBlock? GetForTime(double time)
    {
        if (subtitles.TryPeek(out var block) && time >= block.To)
            subtitles.Dequeue();
        return !subtitles.TryPeek(out block) ? null : time < block.From ? blank : block;
    }

    protected abstract IEnumerable<TBlock> Parse(Queue<string> lines);

    /// <summary>Takes lines up to the next that holds two times. Null: there is none with a line after it.</summary>
    protected static (double From, double To)? TakeTimes(Queue<string> lines, Func<string, string> tidy)
    {
        while (lines.TryDequeue(out var line) && lines.Count > 0)
            if (line.Split("-->", StringSplitOptions.RemoveEmptyEntries) is [var start, var end]
                && TimeSpan.TryParse(tidy(start), CultureInfo.InvariantCulture, out var from) && TimeSpan.TryParse(tidy(end), CultureInfo.InvariantCulture, out var to))
                return (from.TotalSeconds, to.TotalSeconds);
        return null;
    }

    /// <summary>Takes lines up to the next empty one.</summary>
    protected static string TakeText(Queue<string> lines)
    {
        List<string> taken = [];
        while (lines.TryDequeue(out var line) && line != "")
            taken.Add(line);
        return string.Join(' ', taken);
    }
}

/// <summary>Reads WebVTT.</summary>
public sealed class VTTParser() : SubtitleParser<VTTSubtitleBlock>(VTTSubtitleBlock.Blank)
{
    protected override IEnumerable<VTTSubtitleBlock> Parse(Queue<string> lines)
    {
        while (TakeTimes(lines, static time => WithHours(time.Replace(" ", ""))) is var (from, to))
            yield return new(from, to, TakeText(lines));
    }

    static string WithHours(string time) => time.Length < "00:00:00.000".Length ? $"00:{time}" : time;
}

/// <summary>Reads SubRip. Nothing in the game uses this class.</summary>
public sealed class SRTParser() : SubtitleParser<SRTSubtitleBlock>(SRTSubtitleBlock.Blank)
{
    protected override IEnumerable<SRTSubtitleBlock> Parse(Queue<string> lines)
    {
        while (lines.TryDequeue(out var line))
            if (int.TryParse(line, CultureInfo.InvariantCulture, out var index) && TakeTimes(lines, static time => time.Replace(',', '.')) is var (from, to))
                yield return new(index, from, to, TakeText(lines));
    }
}
