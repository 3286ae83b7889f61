using Autofac;
using Newtonsoft.Json;

namespace Quillfen.Engine;

/// <summary>
/// Finds texts, pictures, sounds, templates and settings by path without ending.
/// What is missing gives nothing and one clear line in the log.
/// </summary>
public sealed class Resources(string? contentFolder)
{
    readonly Dictionary<string, Func<IComponentContext, SceneObject>> templates = [];
    readonly Dictionary<string, object> assets = [];
    readonly Dictionary<string, AudioClip> clips = [];
    readonly Dictionary<string, string> catalogFiles = [];
    readonly HashSet<(string Kind, string Path)> reported = [];
    readonly Lazy<NameTable> names = new(() => new(contentFolder ?? ""));

    /// <summary>Null: this game has no content, and everything but templates is missing.</summary>
    public string? ContentFolder { get; } = contentFolder;

    /// <summary>For editors: a text that lies below this folder takes the place of the content's.</summary>
    public string? DraftFolder { get; set; }

    /// <summary>Names a template; every copy runs the function again.</summary>
    public void DefineTemplate(string path, Func<IComponentContext, SceneObject> build) => templates[path] = build;

    public Template? Template(string path) =>
        templates.TryGetValue(path, out var build) ? new(path, build) : Missing<Template>("template", path);

    /// <summary>Names a piece of content that is made in code.</summary>
    public void DefineAsset(string path, object asset) => assets[path] = asset;

    /// <summary>What was defined under a path, or a sound; null without one of this type.</summary>
    public T? Asset<T>(string path) where T : class => (assets.GetValueOrDefault(path) ?? (typeof(T) == typeof(AudioClip) ? Clip(path) : null)) as T;

    /// <summary>The files of a picture: "forest/forest-1-sky", or a name from the content's table.</summary>
    public PictureFiles? Picture(string path)
    {
        if (names.Value.Pictures.TryGetValue(path, out var named))
            return named;
        return FindFile(path, "art", ".svg") is { } file ? new([new(file)]) : Missing<PictureFiles>("picture", path);
    }

    public string? Text(string path) =>
        TextFile(path) is { } file ? Read("text", path, () => File.ReadAllText(file)) : Missing<string>("text", path);

    /// <summary>For a text that may be missing.</summary>
    public bool HasText(string path) => TextFile(path) != null;

    /// <summary>A sound, its length known at once. The same path always gives the same clip.</summary>
    public AudioClip? Clip(string path)
    {
        if (clips.TryGetValue(path, out var known))
            return known;
        if (FindFile(path, "sound", ".ogg") is not { } file)
            return Missing<AudioClip>("sound", path);
        var clip = Read("sound", path, () => new AudioClip(Path.GetFileNameWithoutExtension(file), OggFile.ReadLength(file), file));
        if (clip != null)
            clips[path] = clip;
        return clip;
    }

    /// <summary>A settings record, read from JSON.</summary>
    public T? Settings<T>(string path) where T : class =>
        FindFile(path, "tables", ".json") is { } file
            ? Read("settings record", path, () => JsonConvert.DeserializeObject<T>(File.ReadAllText(file)))
            : Missing<T>("settings record", path);

    /// <summary>A table of JSON that a scene cannot be built without.</summary>
    public T Table<T>(string path) where T : class => Settings<T>(path) ?? throw NoTable(path);

    /// <summary>The lines of a table of text that a scene cannot do without.</summary>
    public string[] TableLines(string path) => Text(path)?.Split('\r', '\n') ?? throw NoTable(path);

    /// <summary>Adds the resources of a catalog, such as a bundle of voices; false when it cannot be read. The game's own content goes first.</summary>
    public bool AddCatalog(string file)
    {
        if (Read("catalog", file, () => Catalog.Read(file)) is not { } files)
            return false;
        foreach (var (name, place) in files)
            catalogFiles[name] = place;
        return true;
    }

    static InvalidDataException NoTable(string path) => new($"The table \"{path}\" is missing or cannot be read.");

    string? TextFile(string path) => DraftFolder != null && Path.Combine(DraftFolder, path + ".txt") is var draft && File.Exists(draft)
        ? draft
        : names.Value.Texts.GetValueOrDefault(path) ?? FindFile(path, "text", ".txt");

    string? FindFile(string path, string kind, string ending) =>
        Place(path, kind) is { } place && File.Exists(place + ending) ? place + ending : catalogFiles.GetValueOrDefault(path + ending);

    string? Place(string path, string kind) =>
        ContentFolder == null ? null : names.Value.InNamedFolder(path) ?? Path.Combine(ContentFolder, kind, path);

    T? Read<T>(string kind, string path, Func<T?> read) where T : class
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or JsonException)
        {
            return Report<T>(kind, path, $"The {kind} \"{path}\" cannot be read: {e.Message}");
        }
    }

    T? Missing<T>(string kind, string path) where T : class => Report<T>(kind, path, $"There is no {kind} \"{path}\".");

    // Once for each path: a missing sound would otherwise write a line whenever it should be heard.
    T? Report<T>(string kind, string path, string line) where T : class
    {
        if (reported.Add((kind, path)))
            Log.Error(line);
        return null;
    }
}
