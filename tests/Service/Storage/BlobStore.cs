/*
 * Runs the Azurite blob server under node and offers a client for it. The constructor installs the
 * package if needed, starts the process with a fresh account key, and reads its output until the
 * line that names its address. Only then can Client be built, with the same key. Installed files
 * outlive the run, but stored blobs vanish with the process.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Azure.Storage;
using Azure.Storage.Blobs;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>A real blob store, written by others: a child process that keeps its files in memory.</summary>
sealed partial class BlobStore : IDisposable
{
    const string Account = "tallyvale", LockFile = "package-lock.json";

    static readonly string recipe = Path.Combine(SourceTree(), "tests", "Service", "Storage"), home = Path.Combine(SourceTree(), "artifacts", "blob-store");

    readonly Process process;

    /// <summary>Returns once the store listens. The very first start on a machine fetches it.</summary>
    public BlobStore()
    {
        Install();

        // Made anew for each start and given to both sides, to the process by environment and to
        // the client directly, so that their signatures agree.
        var key = Convert.ToBase64String(RandomNumberGenerator.GetBytes(64));
        // Port 0 lets the system choose, so several stores can run side by side, and ReadAddress
        // learns the number. Input is redirected for leash.js, which ends the store when that pipe
        // closes.
        process = Process.Start(new ProcessStartInfo("node",
        [
            "--require", Path.Combine(recipe, "leash.js"), "node_modules/azurite/dist/src/blob/main.js",
            "--blobHost", "127.0.0.1", "--blobPort", "0", "--inMemoryPersistence", "--disableTelemetry", "--silent", "--skipApiVersionCheck",
        ])
        {
            WorkingDirectory = home,
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
            Environment = { ["AZURITE_ACCOUNTS"] = $"{Account}:{key}" },
        })!;
        Client = new(new Uri($"{ReadAddress()}/{Account}"), new StorageSharedKeyCredential(Account, key));
    }

    public BlobServiceClient Client { get; }

    public void Dispose()
    {
        // Disposing a Process only lets go of its handle, so the child must be killed first.
        process.Kill();
        process.Dispose();
    }

    string ReadAddress()
    {
        // ReadLine gives null once the output closes, so a store that dies early leads to the
        // exception and not to an endless wait.
        while (process.StandardOutput.ReadLine() is { } line)
            if (Listening().Match(line) is { Success: true } found)
                return found.Groups[1].Value;
        throw new InvalidOperationException("The blob store ended before it listened.");
    }

    /// <summary>Fetches the store, unless it is there.</summary>
    public static void Install()
    {
        Directory.CreateDirectory(home);
        // Several test programs start at once.
        using var turn = new Mutex(initiallyOwned: false, @"Global\tallyvale-blob-store");
        // The wait has its own try, so that the finally below releases the mutex only once it is
        // held.
        try
        {
            turn.WaitOne();
        }
        catch (AbandonedMutexException) { } // the turn is ours all the same
        try
        {
            // The file "installed" holds the lock file's text from the last successful install.
            // Equal text means nothing to do, and a changed lock file brings a new install.
            var (wanted, installed) = (File.ReadAllText(Path.Combine(recipe, LockFile)), Path.Combine(home, "installed"));
            if (File.Exists(installed) && File.ReadAllText(installed) == wanted)
                return;
            foreach (var file in new[] { "package.json", LockFile })
                File.Copy(Path.Combine(recipe, file), Path.Combine(home, file), overwrite: true);
            using var npm = Process.Start(new ProcessStartInfo("npm", "ci --ignore-scripts --no-audit --no-fund --loglevel=error")
            {
                WorkingDirectory = home,
                UseShellExecute = OperatingSystem.IsWindows(), // there it is a script
            })!;
            npm.WaitForExit();
            if (npm.ExitCode != 0)
                throw new InvalidOperationException("npm could not install the blob store.");
            // Must come last: if npm fails or is interrupted, the marker stays absent or outdated
            // and the next start tries again.
            File.WriteAllText(installed, wanted);
        }
        finally
        {
            turn.ReleaseMutex();
        }
    }

    static string SourceTree()
    {
        // Climbs from the program's folder to the one with the solution file. Above the root
        // GetDirectoryName gives null, which ends the loop.
        for (var place = AppContext.BaseDirectory; place != null; place = Path.GetDirectoryName(place))
            if (File.Exists(Path.Combine(place, "Tallyvale.slnx")))
                return place;
        throw new DirectoryNotFoundException("The test service runs inside the source tree only.");
    }

    /// <summary>
    /// Group 1 is the address without a final slash, to which the constructor adds "/" and the
    /// account.
    /// </summary>
    [GeneratedRegex(@"listens on (http://127\.0\.0\.1:\d+)")]
    private static partial Regex Listening();
}
