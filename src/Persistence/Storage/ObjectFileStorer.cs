namespace Vexo.Persistence;

/// <summary>Keeps one object somewhere.</summary>
public interface IObjectFileStorer
{
    /// <param name="coarseObject">The object to store.</param>
    /// <param name="contentCallback">Told what was written.</param>
    void SaveObject<T>(T coarseObject, Action<object>? contentCallback = null);

    /// <param name="check">Throws when what was read makes no sense.</param>
    T? LoadObject<T>(Action<T?>? check = null);

    /// <summary>The next saving leaves nothing of the earlier ones.</summary>
    void LeaveNoTrace() { }
}

/// <summary>
/// Keeps one object in a file. A damaged file is put aside and the last good copy read in its place;
/// one that holds something unknown or out of range is copied aside, and read as far as it makes sense.
/// </summary>
public sealed class ObjectFileStorer : IObjectFileStorer
{
    readonly ISerializor<string> serializer;
    readonly SafeFile file;
    readonly JsonSerializor? cachedJsonSerializer;
    bool mustLeaveNoTrace;

    /// <param name="serializer">Gives the file its form.</param>
    /// <param name="path">The file; its folder may still be missing.</param>
    /// <param name="enableStreaming">Writes without holding the whole text in memory.</param>
    public ObjectFileStorer(ISerializor<string> serializer, string path, bool enableStreaming = false)
    {
        this.serializer = serializer;
        file = new(path);
        if (enableStreaming)
            cachedJsonSerializer = serializer as JsonSerializor
                ?? throw new InvalidOperationException("enabledStreaming is only possible on JsonSerializor for now");
    }

    public string GetPath(bool createIfNecessary)
    {
        if (createIfNecessary)
            Directory.CreateDirectory(Path.GetDirectoryName(file.Path)!);
        return file.Path;
    }

    public void SaveObject<T>(T coarseObject, Action<object>? contentCallback = null)
    {
        if (cachedJsonSerializer != null)
        {
            Write(text => cachedJsonSerializer.Serialize(coarseObject, text));
            return;
        }
        var content = serializer.Serialize(coarseObject);
        if (string.IsNullOrEmpty(content))
            throw new IOException($"null or empty serialized string {content}.");
        Write(text => text.Write(content));
        contentCallback?.Invoke(content);
    }

    public T? LoadObject<T>(Action<T?>? check = null)
    {
        var (loaded, doubts) = file.Read(reader =>
        {
            var text = reader.ReadToEnd();
            var loaded = Deserialize<T>(text);
            check?.Invoke(loaded);
            return (loaded, Mend(loaded, text));
        });
        if (doubts.Count > 0)
            KeepAside(string.Join("; ", doubts));
        return loaded;
    }

    /// <summary>Some of the file could not be used, and the next saving would wipe that out.</summary>
    public void KeepAside(string reason) => file.KeepAside(reason);

    public void LeaveNoTrace() => mustLeaveNoTrace = true;

    void Write(Action<TextWriter> write)
    {
        if (mustLeaveNoTrace)
            file.WriteWithoutTrace(write);
        else
            file.Write(write);
        mustLeaveNoTrace = false;
    }

    IReadOnlyList<string> Mend<T>(T? loaded, string text)
    {
        var understood = serializer.Serialize(loaded);
        var unknown = UnknownMembers.Find(text, understood);
        var check = RecordCheck.Mend(loaded);
        if (check.LacksParts && SoundCopy<T>() != null || unknown != null && IsCopyBetter<T>(text, understood))
            throw new InvalidDataException(unknown == null ? check.ToString() : $"{unknown} is unknown");
        return unknown == null ? check.Findings : [.. check.Findings, $"{unknown} is unknown"];
    }

    /// <summary>
    /// What is unknown among settings may be a spoilt letter, if the copy is understood whole and has something in its place.
    /// A newer release only adds to what the copy has, and an earlier game is never better.
    /// </summary>
    bool IsCopyBetter<T>(string text, string understood) => serializer is EngineJsonSerializor && SoundCopy<T>() is { } copy
        && UnknownMembers.Find(copy, serializer.Serialize(Deserialize<T>(copy))) == null
        && (UnknownMembers.Find(copy, text) ?? UnknownMembers.Find(copy, understood)) != null;

    /// <summary>The earlier text, if it can be read and lacks no part.</summary>
    string? SoundCopy<T>()
    {
        try
        {
            return file.ReadCopy() is { } copy && !RecordCheck.Mend(Deserialize<T>(copy)).LacksParts ? copy : null;
        }
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException))
        {
            return null;
        }
    }

    T? Deserialize<T>(string text) => text.Length == 0
        ? throw new InvalidOperationException($"null or empty file {text} under {file.Path}")
        : serializer.Deserialize<T>(text);

    public override string ToString() => $"ObjectFileStorer: {file.Path}";
}
