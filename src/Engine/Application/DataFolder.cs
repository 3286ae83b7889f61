using System.Diagnostics;

namespace Quillfen.Engine;

/// <summary>The folder where a program stores what it must not forget. One program at a time holds it, and only its user may read it.</summary>
public sealed class DataFolder : IDisposable
{
    /// <summary>The folder inside it for saved games.</summary>
    public const string Saves = "data";

    /// <summary>How Linux, macOS and Windows say that somebody else holds a file.</summary>
    static readonly int[] heldElsewhere = [11, 35, unchecked((int)0x80070020)];

    /// <summary>What lies beside the saves. The folder may have been chosen by the user, and hold other things too.</summary>
    static readonly string[] ownFiles = ["preferences.json*", "log.txt", "log-before.txt"];

    readonly FileStream? held;

    /// <summary>Makes the folder and holds it, until this is disposed of or the program ends in any way.</summary>
    /// <param name="patience">How long another program may take to let go of it.</param>
    /// <exception cref="DataFolderException">It cannot be made, or another program holds it.</exception>
    public DataFolder(string path, TimeSpan patience = default)
    {
        try
        {
            var folder = PrivateFiles.CreateFolder(path);
            var saves = PrivateFiles.CreateFolder(Path.Combine(path, Saves));
            var inside = new EnumerationOptions { AttributesToSkip = FileAttributes.ReparsePoint };
            foreach (var entry in ownFiles.SelectMany(name => folder.GetFileSystemInfos(name, inside)).Concat([folder, saves, .. saves.GetFileSystemInfos("*", inside)]))
                PrivateFiles.Close(entry);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new DataFolderException($"The folder for saved games, {path}, cannot be made.", e);
        }
        held = Hold(path, patience);
    }

    /// <summary>
    /// A folder of this name where the system keeps its user's data, unless the environment variable points elsewhere.
    /// </summary>
    public static string Find(string name, string variable)
    {
        var chosen = Environment.GetEnvironmentVariable(variable);
        return string.IsNullOrEmpty(chosen)
            ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), name)
            : Path.GetFullPath(chosen);
    }

    public void Dispose() => held?.Dispose();

    static FileStream? Hold(string path, TimeSpan patience)
    {
        for (var waited = Stopwatch.StartNew(); ;)
            try
            {
                return PrivateFiles.Open(Path.Combine(path, "game.lock"), FileMode.OpenOrCreate, FileShare.None);
            }
            catch (IOException e) when (heldElsewhere.Contains(e.HResult))
            {
                if (waited.Elapsed >= patience)
                    throw new DataFolderException("The game is already running in another window.", e);
                Thread.Sleep(50);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return null; // not every file system has locks, and the child wants to play
            }
    }
}

/// <summary>The game cannot begin with what is on the disk. The message is one sentence for whoever started it.</summary>
public sealed class DataFolderException(string message, Exception? cause = null) : IOException(message, cause);
