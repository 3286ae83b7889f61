using System.Diagnostics;
using System.Globalization;

namespace Quillfen.Tallyvale.Tests;

public sealed class LogFileTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("log-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void On_a_full_disk_the_game_goes_on_and_ends_without_a_fault()
    {
        Assert.SkipUnless(File.Exists("/dev/full"), "Only Linux has a file on a disk that is always full.");
        var (file, before) = (Path.Combine(folder, "log.txt"), Path.Combine(folder, "log-before.txt"));
        File.CreateSymbolicLink(file, "/dev/full");
        // Two names of one link: moving the old log aside then leaves it where it is.
        Process.Start("ln", ["-P", file, before]).WaitForExit();

        var log = new LogFile(folder);
        Log.Info("A line that finds no room.");
        log.Dispose();

        Assert.Equal("/dev/full", new FileInfo(file).LinkTarget);
    }

    [Fact]
    public void The_terminal_shows_only_what_is_wrong()
    {
        using var log = new LogFile(folder);
        var (console, terminal) = (Console.Out, new StringWriter());
        Console.SetOut(terminal);

        Log.Info("All is well.");
        Log.Warning("Something is wrong.");

        Console.SetOut(console);
        Assert.Contains("Something is wrong.", terminal.ToString(), StringComparison.Ordinal);
        Assert.DoesNotContain("All is well.", terminal.ToString(), StringComparison.Ordinal);
    }

    [Fact]
    public void The_file_goes_on_when_the_terminal_was_closed()
    {
        using var log = new LogFile(folder);
        var console = Console.Out;
        Console.SetOut(new ClosedTerminal());

        Log.Warning("A line for the file.");

        Console.SetOut(console);
        Assert.Contains("A line for the file.", File.ReadAllText(Path.Combine(folder, "log.txt")), StringComparison.Ordinal);
    }

    [Fact]
    public void A_fault_in_every_frame_does_not_fill_the_disk_of_a_game_that_is_open_for_days()
    {
        using var log = new LogFile(folder);
        var fault = new string('x', 1_000_000);

        for (var frame = 0; frame < 100; frame++)
            Log.Info(fault);

        Assert.InRange(new FileInfo(Path.Combine(folder, "log.txt")).Length, 5_000_000, 20_000_000);
    }

    /// <summary>That of Saudi Arabia knows neither the first year nor the last, and Sweden has a minus of its own.</summary>
    [Theory]
    [InlineData("ar-SA")]
    [InlineData("sv-SE")]
    public void What_is_written_has_the_same_form_in_every_country(string country)
    {
        var culture = CultureInfo.CurrentCulture = new(country);
        using (var game = new HeadlessGame())
        {
            Log.Info($"{DateTime.MinValue} {DateTime.MaxValue} {-1.5}");
            Assert.Equal("01/01/0001 00:00:00 12/31/9999 23:59:59 -1.5", game.Lines[^1].Text);
            Assert.Equal(country, CultureInfo.CurrentCulture.Name); // names sort as at home
        }
        Assert.Same(culture, CultureInfo.CurrentCulture);
    }

    sealed class ClosedTerminal : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("Input/output error");
    }
}
