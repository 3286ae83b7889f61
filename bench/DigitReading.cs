using System.Diagnostics;
using System.Globalization;
using Quillfen.Tallyvale.Tests;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>How long a child waits for its digit to be read. Nothing is warmed up: the first digit counts like any other.</summary>
static class DigitReading
{
    public const string Name = "Handwriting";

    const double AverageAllowed = 15, WorstAllowed = 100; // ms
    const int Rounds = 10;

    // From a slow hand that leaves a point every few pixels to a hurried one.
    static readonly float[] steps = [20, 5, 10, 30];

    public static bool Measure()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        var reco = new NbrRecoMgr();
        List<(double Time, long Bytes)> readings = [];
        foreach (var drawing in Drawings(game.World.Resources).ToList())
        {
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            LLPntUtil.ResizeAndCenterLLP(drawing, NbrRecoMgr.DrawingSize);
            reco.AnalyseLLPnt(drawing);
            readings.Add((Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes));
        }

        var (average, worst) = (readings.Average(static one => one.Time), readings.Max(static one => one.Time));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"""

            | digits and scribbles read | average (ms) | worst (ms) | the first (ms) | allocated for one (KB) |
            |---|---|---|---|---|
            | {readings.Count} | {average:0.0} | {worst:0.0} | {readings[0].Time:0.0} | {readings.Average(static one => one.Bytes) / 1e3:0} |
            """));
        return average < AverageAllowed && worst <= WorstAllowed;
    }

    /// <summary>Every glyph, and scribbles that are just short enough to get all three tries.</summary>
    static IEnumerable<List<List<Vector2>>> Drawings(Resources resources) =>
        from round in Enumerable.Range(0, Rounds)
        from step in steps
        let hand = new ChildsHand(resources, seed: round) { Step = step }
        from drawing in Enumerable.Reverse(ChildsHand.Glyphs).Select(hand.Write).Append(hand.Scribble(turns: 10))
        select drawing;
}
