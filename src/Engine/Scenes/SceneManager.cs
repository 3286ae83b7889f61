namespace Quillfen.Engine;

/// <summary>
/// Knows all scenes by name, and loads and unloads them at the start of a frame: so a new one has taken its places before it is drawn.
/// </summary>
public sealed class SceneManager
{
    readonly Dictionary<string, SceneDefinition> definitions = [];
    readonly List<Scene> inOrder = [];
    readonly Queue<Action> requests = new();
    readonly Notice<Scene> loaded = new("scene loaded"), unloaded = new("scene unloaded");
    readonly World world;
    Scene? chosen;

    internal SceneManager(World world)
    {
        this.world = world;
        Lasting = new(world, "Lasting", world.Services);
        inOrder.Add(Lasting);
    }

    public IObservable<Scene> Loaded => loaded;
    public IObservable<Scene> Unloaded => unloaded;

    /// <summary>Holds the objects that stay when scenes are loaded.</summary>
    public Scene Lasting { get; }

    /// <summary>New objects without a parent go here: the scene that was set, as long as it is loaded, else the one loaded first.</summary>
    public Scene Active
    {
        get => chosen ?? (inOrder.Count > 1 ? inOrder[1] : Lasting);
        set => chosen = value.IsLoaded ? value : throw new ArgumentException($"The scene \"{value.Name}\" is not loaded.", nameof(value));
    }

    /// <summary>The loaded scenes in the order of their loading.</summary>
    public IEnumerable<Scene> All => inOrder.Skip(1);

    internal List<Scene> InOrder => inOrder;

    public void Define(SceneDefinition definition) => definitions[definition.Name] = definition;

    /// <summary>The names of all scenes with which a game can begin.</summary>
    public IEnumerable<string> FirstScenes => definitions.Values.Where(static scene => scene.StandsAlone).Select(static scene => scene.Name);

    /// <summary>Every scene that can be loaded, also those that cannot stand alone.</summary>
    public IEnumerable<string> Defined => definitions.Keys;

    public bool IsScene(string name) => definitions.ContainsKey(name);

    /// <summary>Replaces all loaded scenes: the old objects are gone before the new ones appear.</summary>
    public Task<Scene> Load(string name, SceneLoadOptions? options = null) => Request(name, options, alone: true);

    public Task<Scene> LoadBeside(string name, SceneLoadOptions? options = null) => Request(name, options, alone: false);

    public Task Unload(Scene scene)
    {
        var done = new TaskCompletionSource();
        requests.Enqueue(() =>
        {
            Remove(scene);
            done.SetResult();
        });
        return done.Task;
    }

    /// <summary>The first component of this class or interface in any scene.</summary>
    public T? Find<T>(bool includeInactive = false) where T : class
    {
        foreach (var scene in inOrder)
            foreach (var root in scene.Roots)
                if (root.GetBelow<T>(includeInactive) is { } found)
                    return found;
        return null;
    }

    /// <summary>All components of this class or interface, scene by scene in tree order.</summary>
    public List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var scene in inOrder)
            foreach (var root in scene.Roots)
                if (includeInactive || root.Active)
                    root.Collect(found, includeInactive);
        return found;
    }

    /// <summary>The first object of this name, or at a path that begins with it, in any scene. Active or not.</summary>
    public SceneObject? FindObject(string path)
    {
        foreach (var scene in inOrder)
            if (scene.Find(path) is { } found)
                return found;
        return null;
    }

    internal void RunRequests()
    {
        // A request made by a scene that is just being loaded waits for the next frame.
        for (var left = requests.Count; left > 0; left--)
            requests.Dequeue()();
    }

    internal void RemoveAll()
    {
        while (inOrder.Count > 1)
            Remove(inOrder[^1]);
        Lasting.DestroyAll();
    }

    Task<Scene> Request(string name, SceneLoadOptions? options, bool alone)
    {
        if (alone && options?.Parent != null)
            throw new ArgumentException($"The scene \"{options.Parent.Name}\" would go before \"{name}\" comes. Use LoadBeside.", nameof(options));
        if (!definitions.TryGetValue(name, out var definition))
            return Task.FromException<Scene>(new SceneLoadException($"There is no scene \"{name}\"."));
        var done = new TaskCompletionSource<Scene>();
        requests.Enqueue(() =>
        {
            try
            {
                if (alone)
                    while (inOrder.Count > 1)
                        Remove(inOrder[^1]);
                done.SetResult(Build(definition, options ?? new()));
            }
            catch (Exception e)
            {
                Log.Error($"The scene \"{name}\" could not be built: {e.Message}");
                done.SetException(new SceneLoadException($"The scene \"{name}\" could not be built.", e));
            }
        });
        return done.Task;
    }

    Scene Build(SceneDefinition definition, SceneLoadOptions options)
    {
        options.Progress?.Report(0);
        var parent = ParentOf(definition, options.Parent);
        var services = (parent?.Services ?? world.Services).Below(options.InstallBefore + definition.Install + options.InstallAfter);
        var scene = new Scene(world, definition.Name, services, parent) { ContractNames = definition.ContractNames };
        inOrder.Add(scene);
        try
        {
            services.Initialize();
            scene.Add(definition.Build(services.Scope).ToList());
        }
        catch
        {
            Remove(scene);
            throw;
        }
        options.Progress?.Report(1);
        loaded.Tell(scene);
        return scene;
    }

    Scene? ParentOf(SceneDefinition definition, Scene? given) =>
        definition.ParentContract is not { } contract ? given
        : given != null ? throw new InvalidOperationException($"It finds its parent by the contract \"{contract}\" and may be given no other.")
        : inOrder.Find(scene => scene.ContractNames.Contains(contract)) ?? throw new InvalidOperationException($"No loaded scene has the contract \"{contract}\".");

    void Remove(Scene scene)
    {
        if (!scene.IsLoaded)
            return;
        while (inOrder.FindLast(other => other.Parent == scene) is { } below)
            Remove(below);
        scene.IsLoaded = false;
        scene.DestroyAll();
        inOrder.Remove(scene);
        if (chosen == scene)
            chosen = null;
        scene.Services.Dispose();
        world.Hooks.TreeChanged();
        unloaded.Tell(scene);
    }
}
