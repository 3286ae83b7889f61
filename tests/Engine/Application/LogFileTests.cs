using System.Diagnostics;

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
}
