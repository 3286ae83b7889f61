using Autofac;

namespace Quillfen.Engine;

/// <summary>
/// Finds texts, pictures, sounds, templates and settings by path without ending.
/// What is missing gives nothing and one clear line in the log.
/// </summary>
public sealed class Resources(string? contentFolder) : IDisposable
{
    readonly Dictionary<string, Func<IComponentContext, SceneObject>> templates = [];

    public string? ContentFolder { get; } = contentFolder;

    /// <summary>Names a template; every copy runs the function again.</summary>
    public void DefineTemplate(string path, Func<IComponentContext, SceneObject> build) => templates[path] = build;

    public Template? Template(string path)
    {
        if (templates.TryGetValue(path, out var build))
            return new(path, build);
        Log.Error($"There is no template \"{path}\".");
        return null;
    }

    /// <summary>The files of a picture: "forest/forest-1-sky", or a name from the content's table.</summary>
    public PictureFiles? Picture(string path)
    {
        var file = Path.Combine(ContentFolder ?? "", "art", path + ".svg");
        return File.Exists(file) ? new([file]) : null;
    }

    /// <summary>The text of a file.</summary>
    public string? Text(string path) => throw new NotImplementedException(path);

    /// <summary>A sound, its length known at once.</summary>
    public AudioClip? Clip(string path) => throw new NotImplementedException(path);

    /// <summary>A settings record, read from JSON.</summary>
    public T? Settings<T>(string path) where T : class => throw new NotImplementedException(path);

    /// <summary>Paths of all resources that lie directly in a folder.</summary>
    public IReadOnlyList<string> InFolder(string folder) => throw new NotImplementedException(folder);

    public void Dispose() { }
}
