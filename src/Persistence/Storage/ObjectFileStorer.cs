namespace Vexo.Persistence;

/// <summary>Keeps one object somewhere.</summary>
public interface IObjectFileStorer
{
    /// <param name="coarseObject">The object to store.</param>
    /// <param name="contentCallback">Told what was written.</param>
    void SaveObject<T>(T coarseObject, Action<object>? contentCallback = null);

    /// <param name="check">Throws when what was read makes no sense.</param>
    T? LoadObject<T>(Action<T?>? check = null);
}

/// <summary>Keeps one object in a file. A damaged file is put aside and the last good copy read in its place.</summary>
public sealed class ObjectFileStorer : IObjectFileStorer
{
    readonly ISerializor<string> serializer;
    readonly SafeFile file;
    readonly JsonSerializor? cachedJsonSerializer;

    /// <param name="serializer">Gives the file its form.</param>
    /// <param name="path">The file; its folder may still be missing.</param>
    /// <param name="enableStreaming">Writes and reads without holding the whole text in memory.</param>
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
            file.Write(text => cachedJsonSerializer.Serialize(coarseObject, text));
            return;
        }
        var content = serializer.Serialize(coarseObject);
        if (string.IsNullOrEmpty(content))
            throw new IOException($"null or empty serialized string {content}.");
        file.Write(text => text.Write(content));
        contentCallback?.Invoke(content);
    }

    public T? LoadObject<T>(Action<T?>? check = null) => file.Read(text =>
    {
        var loaded = cachedJsonSerializer != null ? cachedJsonSerializer.Deserialize<T>(text) : Deserialize<T>(text.ReadToEnd());
        check?.Invoke(loaded);
        return loaded;
    });

    T? Deserialize<T>(string text) => text.Length == 0
        ? throw new InvalidOperationException($"null or empty file {text} under {file.Path}")
        : serializer.Deserialize<T>(text);

    public override string ToString() => $"ObjectFileStorer: {file.Path}";
}
