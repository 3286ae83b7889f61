namespace Quillfen.Engine;

/// <summary>All pictures of the game's content by name.</summary>
public sealed class Pictures(Resources resources)
{
    static readonly Picture[] none = [Picture.Nothing];
    readonly Dictionary<string, Picture[]> pictures = [];
    readonly Dictionary<SvgFile, SvgPicture> files = [];

    /// <summary>Makes pixels for the window; a game without one has none.</summary>
    internal PixelStore? Pixels { get; set; }

    /// <summary>Whether the last frame showed everything that was in view. Without a window nothing is ever missing.</summary>
    public bool AreShown { get; internal set; } = true;

    /// <summary>The picture of a resource path, or the first one of a flip-book. What is missing has no size and draws nothing.</summary>
    public Picture Find(string name) => FindAll(name)[0];

    /// <summary>The pictures of a flip-book in order of time; any other picture alone. Never empty.</summary>
    public IReadOnlyList<Picture> FindAll(string name)
    {
        if (!pictures.TryGetValue(name, out var found))
            pictures[name] = found = Open(name);
        return found;
    }

    /// <summary>
    /// Done when everything below an object, hidden or not, can be drawn without waiting. A cover can then lift.
    /// </summary>
    public Task Ready(SceneObject root, CancellationToken token = default) => Ready(root, Haste.Missed, onlyNear: false, token);

    /// <summary>The same for a landscape behind a cover: what lies far from the view gets its pixels when the camera comes nearer.</summary>
    public Task ReadyNearView(SceneObject root) => Ready(root, Haste.Covered, onlyNear: true, default);

    /// <summary>For each frame in which a landscape waits to set out: whether it can be drawn as it will lie when it has moved by so much.</summary>
    public bool AreReadyFor(Vector3 move, SceneObject root) => Pixels == null || new PreparingPainter(Pixels, Haste.Missed, onlyNear: true).Prepare(root, move);

    /// <summary>Makes the pixels of everything below an object, hidden or not, while the game goes on.</summary>
    public void MakeInAdvance(SceneObject root, CancellationToken token) => Ready(root, Haste.None, onlyNear: false, token).Forget($"pictures of {root.Name}");

    /// <summary>The whole view has changed: the pixels of the old one make room for those of the new.</summary>
    public void FreeUnseenSoon() => Pixels?.FreeUnseenSoon();

    /// <summary>For each frame of a zoom: what is enlarged makes do with coarser pixels, and gets sharp ones when the zoom has come to rest.</summary>
    public void Zooming() => Pixels?.Zooming();

    /// <summary>Gives back the memory that making pixels has left over. The game stands still meanwhile: for a cover that is about to lift.</summary>
    public void TidyBehindCover() => Pixels?.GiveBackSpareMemory();

    Task Ready(SceneObject root, Haste haste, bool onlyNear, CancellationToken token)
    {
        if (Pixels == null)
            return Task.CompletedTask;
        var painter = new PreparingPainter(Pixels, haste, onlyNear);
        return After.Until(() => painter.Prepare(root), token);
    }

    Picture[] Open(string name)
    {
        var (path, part) = SvgFile.Split(name);
        if (resources.Picture(path) is not { Files.Count: > 0 } found)
            return none;
        try
        {
            var layers = found.Files.Select(file => part == null ? file : file with { Part = part }).ToArray();
            if (found.IsFlipBook)
                return Array.ConvertAll(layers, OfFile);
            return [layers.Length == 1 ? OfFile(layers[0]) : new SvgPicture(layers)];
        }
        catch (Exception e)
        {
            Log.Error($"The picture \"{name}\" cannot be shown: {e.Message}");
            return none;
        }
    }

    // Several names, and several moments of a flip-book, may lead to the same file.
    Picture OfFile(SvgFile file)
    {
        if (!files.TryGetValue(file, out var picture))
            files[file] = picture = new([file]);
        return picture;
    }
}
