using System.Globalization;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>What one picture cost: milliseconds for the updates before it and for drawing it, and bytes allocated.</summary>
readonly record struct Frame(double Update, double Drawing, long Bytes);

/// <summary>All that was measured of one scene.</summary>
sealed record Measurement(IReadOnlyList<Frame> Frames, double SecondsToFirstPicture, long ResidentBytes)
{
    public const string Head =
        """
        | scene | frame: median, worst (ms) | update | drawing | bytes in a quiet frame | first playable picture (s) | resident (MB) |
        |---|---|---|---|---|---|---|
        """;

    public string ToRow(string scene) => string.Create(CultureInfo.InvariantCulture,
        $"| {scene} | {Times(static frame => frame.Update + frame.Drawing)} | {Times(static frame => frame.Update)} | {Times(static frame => frame.Drawing)} | {Median(static frame => frame.Bytes):0} | {SecondsToFirstPicture:0.00} | {ResidentBytes / 1e6:0} |");

    string Times(Func<Frame, double> part) => string.Create(CultureInfo.InvariantCulture, $"{Median(part):0.0}, {Frames.Max(part):0.0}");

    double Median(Func<Frame, double> part) => Frames.Select(part).Order().ElementAt(Frames.Count / 2);
}
