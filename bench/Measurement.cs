/*
 * Holds the cost of each frame and turns a whole run into one row of a Markdown table. Head names
 * the columns and ToRow fills them in the same order, so the two must change together.
 */
using System.Globalization;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>What one picture cost: milliseconds for the updates before it, for drawing it and of all cores together, and bytes allocated.</summary>
readonly record struct Frame(double Update, double Drawing, double Processor, long Bytes)
{
    public double Whole => Update + Drawing;
}

/// <summary>All that was measured of one scene.</summary>
sealed record Measurement(IReadOnlyList<Frame> Frames, double SecondsToFirstPicture, long ResidentBytes, long MostResidentBytes)
{
    /// <summary>
    /// Just under the 16.7 ms that 60 pictures a second allow. The column title in Head repeats the
    /// number.
    /// </summary>
    const double SlowMilliseconds = 16;

    public const string Head =
        """
        | scene | frame: median, worst (ms) | frames over 16 ms | update | drawing | all cores: median | bytes in a quiet frame | first playable picture (s) | resident: at the end, most (MB) |
        |---|---|---|---|---|---|---|---|---|
        """;

    public string ToRow(string scene) => string.Create(CultureInfo.InvariantCulture,
        $"| {scene} | {Times(static frame => frame.Whole)} | {Frames.Count(static frame => frame.Whole > SlowMilliseconds)} of {Frames.Count} | {Times(static frame => frame.Update)} | {Times(static frame => frame.Drawing)} | {Median(static frame => frame.Processor):0.0} | {Median(static frame => frame.Bytes):0} | {SecondsToFirstPicture:0.00} | {ResidentBytes / 1e6:0}, {MostResidentBytes / 1e6:0} |");

    string Times(Func<Frame, double> part) => string.Create(CultureInfo.InvariantCulture, $"{Median(part):0.0}, {Frames.Max(part):0.0}");

    /// <summary>
    /// Takes the upper of the two middle values when the count is even: of 900 sorted frames, the
    /// one at index 450. It needs at least one frame, since ElementAt throws on an empty list.
    /// </summary>
    double Median(Func<Frame, double> part) => Frames.Select(part).Order().ElementAt(Frames.Count / 2);
}
