namespace Quillfen.Engine;

/// <summary>
/// A file that is replaced whole or not at all: whatever fails on the way, and whenever the program is killed,
/// the old text or the new one is there. The text before stays as a copy beside it.
/// </summary>
public sealed class SafeFile(string path, IDisk? disk = null)
{
    const int MostAside = 10;

    readonly IDisk disk = disk ?? new Disk();
    bool owesCopyAside, owesNoTrace, isNewHalfWritten;

    public string Path { get; } = path;

    /// <summary>False where an earlier text is no longer true and must not come back.</summary>
    public bool KeepsCopy { get; init; } = true;

    /// <summary>Whether there is anything to read.</summary>
    public bool Exists => File.Exists(LatestPath) || HasCopy;

    /// <summary>Whether there is an earlier text to fall back on.</summary>
    public bool HasCopy => KeepsCopy && File.Exists(CopyPath);

    /// <summary>Windows lets nobody replace a file that another program has open. The new text then waits beside it.</summary>
    string LatestPath => !isNewHalfWritten && File.Exists(NewPath) ? NewPath : Path;

    string NewPath => Path + ".new";
    string HalfNewPath => NewPath + ".new";
    string CopyPath => Path + ".copy";
    string HalfCopyPath => CopyPath + ".new";

    /// <summary>The oldest first.</summary>
    IEnumerable<string> AsidePaths => Enumerable.Range(1, MostAside).Select(number => number == 1 ? $"{Path}.damaged" : $"{Path}.damaged{number}");

    /// <summary>What no reader looks at.</summary>
    IEnumerable<string> Traces => [.. AsidePaths, HalfCopyPath, HalfNewPath];

    /// <summary>Replaces the file, and makes its folder when there is none yet.</summary>
    public void Write(Action<TextWriter> write)
    {
        if (owesNoTrace)
        {
            WriteWithoutTrace(write);
            return;
        }
        if (owesCopyAside)
            CopyAside();
        WriteBeside(write);
        Replace(withCopy: KeepsCopy && File.Exists(Path));
    }

    /// <summary>
    /// Replaces the file so that nothing of an earlier text stays, neither in the copy nor in what was put aside.
    /// What the disk refuses of that is done with the next write.
    /// </summary>
    public void WriteWithoutTrace(Action<TextWriter> write)
    {
        owesNoTrace = true;
        WriteBeside(write);
        foreach (var trace in Traces.Append(CopyPath))
            disk.Delete(trace);
        disk.Move(NewPath, Path);
        owesCopyAside = owesNoTrace = false;
        if (KeepsCopy)
            Copy(Path, CopyPath);
    }

    /// <summary>
    /// Reads the latest text. One that <paramref name="read"/> fails on is damaged: it is kept under another name, and the text
    /// before takes its place. Without any the failure goes on to the caller, and there is no file any more.
    /// What a killed program has left half written beside a whole file is no damage: it goes.
    /// </summary>
    public T Read<T>(Func<TextReader, T> read)
    {
        FinishReplacing();
        var latest = LatestPath;
        T result;
        try
        {
            using var text = File.OpenText(latest);
            result = read(text);
        }
        // A disk that does not answer says nothing about the file.
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException))
        {
            if (latest == NewPath && File.Exists(Path))
            {
                DropHalfNew();
                return Read(read);
            }
            Log.Error($"{latest} is damaged and was kept as {MoveAside(latest)}: {e.Message}");
            if (!Exists)
                throw;
            Log.Warning($"The last good text takes the place of {latest}");
            return Read(read);
        }
        if (latest == NewPath)
            Replace(withCopy: false);
        return result;
    }

    /// <summary>The earlier text, if there is one.</summary>
    public string? ReadCopy() => HasCopy ? File.ReadAllText(CopyPath) : null;

    /// <summary>
    /// Keeps the file as it is now where damaged ones go, because not all of it was understood. Where the disk refuses that,
    /// the file is not replaced before it has been done.
    /// </summary>
    public void KeepAside(string reason)
    {
        if (!File.Exists(LatestPath))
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
        disk.Delete(CopyPath);
        foreach (var text in new[] { Path, NewPath }.Where(File.Exists))
            MoveAside(text);
    }

    /// <summary>
    /// Puts the file, which was read or written before, in the place of another. Whenever the program is killed, one of the two has
    /// this text, and never both.
    /// </summary>
    public void MoveTo(SafeFile other)
    {
        FinishReplacing();
        var latest = LatestPath;
        foreach (var older in new[] { CopyPath, Path }.Where(text => text != latest))
            disk.Delete(older);
        if (File.Exists(latest))
            disk.Move(latest, other.LatestPath);
    }

    /// <summary>Deletes the file and its copy.</summary>
    public void Delete()
    {
        foreach (var text in new[] { CopyPath, Path, NewPath }.Where(File.Exists)) // the latest goes last
            disk.Delete(text);
    }

    /// <summary>The same, and with it all that was put aside or left half written.</summary>
    public void DeleteWithoutTrace()
    {
        foreach (var trace in Traces.Where(File.Exists))
            disk.Delete(trace);
        Delete();
    }

    // An earlier start ended when the damaged file had gone and the copy had not yet taken its place.
    void FinishReplacing()
    {
        if (!File.Exists(LatestPath) && HasCopy)
            disk.Move(CopyPath, Path);
    }

    // What already waits there may be the latest text, and makes way only for a whole one.
    void WriteBeside(Action<TextWriter> write)
    {
        PrivateFiles.CreateFolder(System.IO.Path.GetDirectoryName(Path)!);
        if (LatestPath == NewPath)
        {
            disk.Write(HalfNewPath, write);
            disk.Move(HalfNewPath, NewPath);
            return;
        }
        isNewHalfWritten = true;
        disk.Write(NewPath, write);
        isNewHalfWritten = false;
    }

    void DropHalfNew()
    {
        Log.Warning($"{NewPath} was left half written, and {Path} is read");
        try
        {
            disk.Delete(NewPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isNewHalfWritten = true; // the next write goes over it
        }
    }

    void Replace(bool withCopy)
    {
        try
        {
            if (withCopy)
                Copy(Path, CopyPath);
            disk.Move(NewPath, Path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{Path} cannot be replaced yet, and is read from {NewPath}: {e.Message}");
        }
    }

    // Through a file of its own, or a full disk would leave half a copy.
    void Copy(string from, string to)
    {
        disk.Copy(from, HalfCopyPath);
        disk.Move(HalfCopyPath, to);
    }

    string? CopyAside()
    {
        var latest = LatestPath;
        var aside = File.Exists(latest) ? PlaceAside(latest) : null;
        if (aside != null)
            Copy(latest, aside);
        owesCopyAside = false;
        return aside;
    }

    string MoveAside(string damaged)
    {
        var aside = PlaceAside(damaged);
        disk.Move(damaged, aside);
        return aside;
    }

    /// <summary>Each text has one place. When all are taken the second oldest goes: the oldest is from before the trouble began.</summary>
    string PlaceAside(string file)
    {
        var (places, text) = (AsidePaths.ToList(), File.ReadAllBytes(file));
        if ((places.Find(place => File.Exists(place) && File.ReadAllBytes(place).SequenceEqual(text)) ?? places.Find(static place => !File.Exists(place))) is { } found)
            return found;
        for (var i = 2; i < places.Count; i++)
            disk.Move(places[i], places[i - 1]);
        return places[^1];
    }
}
