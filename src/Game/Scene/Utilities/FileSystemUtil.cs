namespace Quillfen.Tallyvale.Utilities;

/// <summary>Plain work on files for the developers' tools. What a child must not lose goes through <see cref="SafeFile"/> instead.</summary>
public static class FileSystemUtil
{
    /// <summary>A folder "Data" beside the application, outside its bundle if it has one.</summary>
    public static string GetExternDataPath()
    {
        var content = World.Current.Resources.ContentFolder ?? AppContext.BaseDirectory;
        return content + (content.Contains(".app", StringComparison.Ordinal) ? "/../../Data" : "/../Data");
    }

    /// <summary>All files below a folder, the nearest first.</summary>
    public static IEnumerable<string> GetFiles(string folder)
    {
        for (var waiting = new Queue<string>([folder]); waiting.TryDequeue(out var next);)
        {
            if (!Directory.Exists(next))
                continue;
            Array.ForEach(Directory.GetDirectories(next), waiting.Enqueue);
            foreach (var file in Directory.GetFiles(next))
                yield return file;
        }
    }

    public static void EnsureParentExists(string path) => Directory.GetParent(path)?.Create();

    /// <summary>The path as it is, behind the full name of its parent; none when there is no such folder.</summary>
    public static string? GetAbsolutePath(string path) => Directory.GetParent(path) is { Exists: true } parent ? $"{parent.FullName}/{path}" : null;

    /// <summary>Replaces what is there, and leaves out whatever has one of the patterns in its path.</summary>
    public static void copyDirectory(string source, string destination, params IReadOnlyList<string> ignored)
    {
        Directory.CreateDirectory(destination);
        foreach (var entry in Directory.GetFileSystemEntries(source).Where(entry => !ContainsAny(entry, ignored)))
        {
            var copy = Path.Combine(destination, Path.GetFileName(entry));
            if (Directory.Exists(entry))
                copyDirectory(entry, copy, ignored);
            else
                File.Copy(entry, copy, overwrite: true);
        }
    }

    public static bool ContainsAny(string text, IEnumerable<string> patterns) => patterns.Any(text.Contains);

    public static void SaveTxtInFile(string text, string path) => File.WriteAllText(path, text);
    public static string ReadTxtInFile(string path) => File.ReadAllText(path);
}
