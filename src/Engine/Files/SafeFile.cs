namespace Quillfen.Engine;

/// <summary>
/// A file that is replaced whole or not at all: whatever fails on the way, and whenever the program is killed,
/// the old text or the new one is there. The text before stays as a copy beside it.
/// </summary>
public sealed class SafeFile(string path, IDisk? disk = null)
{
    const int MostAside = 10;

    readonly IDisk disk = disk ?? new Disk();
    bool owesCopyAside;

    public string Path { get; } = path;

    /// <summary>Whether there is anything to read.</summary>
    public bool Exists => File.Exists(Path) || HasCopy;

    /// <summary>Whether there is an earlier text to fall back on.</summary>
    public bool HasCopy => File.Exists(CopyPath);

    string CopyPath => Path + ".copy";
    string HalfCopyPath => CopyPath + ".new";

    /// <summary>The oldest first.</summary>
    IEnumerable<string> AsidePaths => Enumerable.Range(1, MostAside).Select(number => number == 1 ? $"{Path}.damaged" : $"{Path}.damaged{number}");

    /// <summary>Replaces the file, and makes its folder when there is none yet.</summary>
    public void Write(Action<TextWriter> write)
    {
        if (owesCopyAside)
            CopyAside();
        var beside = WriteBeside(write);
        if (File.Exists(Path))
            CopyTo(CopyPath);
        disk.Move(beside, Path);
    }

    /// <summary>Replaces the file so that nothing of an earlier text stays, neither in the copy nor in what was put aside.</summary>
    public void WriteWithoutTrace(Action<TextWriter> write)
    {
        var beside = WriteBeside(write);
        foreach (var trace in AsidePaths.Append(CopyPath).Append(HalfCopyPath))
            File.Delete(trace);
        disk.Move(beside, Path);
        owesCopyAside = false;
        CopyTo(CopyPath);
    }

    /// <summary>
    /// Reads the file. One that <paramref name="read"/> fails on is damaged: it is kept under another name, and the copy
    /// takes its place. Without a copy the failure goes on to the caller, and there is no file any more.
    /// </summary>
    public T Read<T>(Func<TextReader, T> read)
    {
        FinishReplacing();
        try
        {
            using var text = File.OpenText(Path);
            return read(text);
        }
        // A disk that does not answer says nothing about the file.
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException))
        {
            var aside = PlaceAside();
            disk.Move(Path, aside);
            Log.Error($"{Path} is damaged and was kept as {aside}: {e.Message}");
            if (!HasCopy)
                throw;
            Log.Warning($"The last good copy takes the place of {Path}");
            disk.Move(CopyPath, Path);
            return Read(read);
        }
    }

    /// <summary>
    /// Keeps the file as it is now where damaged ones go, because not all of it was understood. Where the disk refuses that,
    /// the file is not replaced before it has been done.
    /// </summary>
    public void KeepAside(string reason)
    {
        if (!File.Exists(Path))
            return;
        owesCopyAside = true;
        try
        {
            Log.Warning($"{Path} was not understood whole and was kept as {CopyAside()}: {reason}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{Path} was not understood whole ({reason}), and no copy could be kept yet: {e.Message}");
        }
    }

    /// <summary>Takes the file away to where damaged ones go: it is kept, and nothing reads it any more.</summary>
    public void PutAside()
    {
        FinishReplacing();
        if (!Exists)
            return;
        File.Delete(CopyPath);
        disk.Move(Path, PlaceAside());
    }

    /// <summary>Deletes the file and its copy.</summary>
    public void Delete()
    {
        if (!Exists)
            return;
        File.Delete(CopyPath);
        File.Delete(Path);
    }

    /// <summary>The same, and with it all that was put aside or left half written.</summary>
    public void DeleteWithoutTrace()
    {
        foreach (var trace in AsidePaths.Append(HalfCopyPath).Append(Path + ".new").Where(File.Exists))
            File.Delete(trace);
        Delete();
    }

    // An earlier start ended when the damaged file had gone and the copy had not yet taken its place.
    void FinishReplacing()
    {
        if (!File.Exists(Path) && Exists)
            disk.Move(CopyPath, Path);
    }

    string WriteBeside(Action<TextWriter> write)
    {
        PrivateFiles.CreateFolder(System.IO.Path.GetDirectoryName(Path)!);
        disk.Write(Path + ".new", write);
        return Path + ".new";
    }

    // Through a file of its own, or a full disk would leave half a copy.
    void CopyTo(string place)
    {
        disk.Copy(Path, HalfCopyPath);
        disk.Move(HalfCopyPath, place);
    }

    string? CopyAside()
    {
        var aside = File.Exists(Path) ? PlaceAside() : null;
        if (aside != null)
            CopyTo(aside);
        owesCopyAside = false;
        return aside;
    }

    /// <summary>Each text has one place. When all are taken the second oldest goes: the oldest is from before the trouble began.</summary>
    string PlaceAside()
    {
        var (places, text) = (AsidePaths.ToList(), File.ReadAllBytes(Path));
        if ((places.Find(place => File.Exists(place) && File.ReadAllBytes(place).SequenceEqual(text)) ?? places.Find(static place => !File.Exists(place))) is { } found)
            return found;
        for (var i = 2; i < places.Count; i++)
            disk.Move(places[i], places[i - 1]);
        return places[^1];
    }
}
