namespace Quillfen.Engine;

/// <summary>
/// A file that is replaced whole or not at all: whatever fails on the way, and whenever the program is killed,
/// the old text or the new one is there. The text before stays as a copy beside it.
/// </summary>
public sealed class SafeFile(string path, IDisk? disk = null)
{
    readonly IDisk disk = disk ?? new Disk();

    public string Path { get; } = path;

    /// <summary>Whether there is anything to read.</summary>
    public bool Exists => File.Exists(Path) || File.Exists(CopyPath);

    string CopyPath => Path + ".copy";

    /// <summary>Replaces the file, and makes its folder when there is none yet.</summary>
    public void Write(Action<TextWriter> write)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(Path)!);
        var beside = Path + ".new";
        disk.Write(beside, write);
        if (File.Exists(Path))
        {
            // Through a file of its own, or a full disk would leave half a copy.
            disk.Copy(Path, CopyPath + ".new");
            disk.Move(CopyPath + ".new", CopyPath);
        }
        disk.Move(beside, Path);
    }

    /// <summary>
    /// Reads the file. One that <paramref name="read"/> fails on is damaged: it is kept under another name, and the copy
    /// takes its place. Without a copy the failure goes on to the caller, and there is no file any more.
    /// </summary>
    public T Read<T>(Func<TextReader, T> read)
    {
        if (!File.Exists(Path) && Exists)
            disk.Move(CopyPath, Path); // an earlier start ended between the two moves below
        try
        {
            using var text = File.OpenText(Path);
            return read(text);
        }
        // A disk that does not answer says nothing about the file.
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException))
        {
            var aside = FreePathAside();
            disk.Move(Path, aside);
            Log.Error($"{Path} is damaged and was kept as {aside}: {e.Message}");
            if (!File.Exists(CopyPath))
                throw;
            Log.Warning($"The last good copy takes the place of {Path}");
            disk.Move(CopyPath, Path);
            return Read(read);
        }
    }

    /// <summary>Keeps the file as it is now where damaged ones go, and tells where. Null: there is no file.</summary>
    public string? CopyAside()
    {
        if (!File.Exists(Path))
            return null;
        var aside = FreePathAside();
        disk.Copy(Path, aside);
        return aside;
    }

    /// <summary>Deletes the file and its copy.</summary>
    public void Delete()
    {
        if (!Exists)
            return;
        File.Delete(CopyPath);
        File.Delete(Path);
    }

    string FreePathAside()
    {
        var aside = Path + ".damaged";
        for (var i = 2; File.Exists(aside); i++)
            aside = $"{Path}.damaged{i}";
        return aside;
    }
}
