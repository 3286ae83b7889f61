using Autofac;
using Quillfen.SceneFieldUtility;

namespace Quillfen.Tallyvale;

/// <summary>Places a new scene in the tree, after unloading those that it replaces. Each scene has a loader of its own.</summary>
public sealed class SceneContextLoader(World world, ILifetimeScope container, SceneContextLoader.Settings? settings = null) : ISceneContextLoader
{
    /// <summary>A scene has started, and so has what it made in starting.</summary>
    const int SettlingFrames = 3;

    public sealed record Settings(params Settings.SceneSettings[] scenes)
    {
        public sealed record SceneSettings(SceneField scene, string contract = "", string parentContract = "");

        /// <summary>Whether the scene finds its parent by itself. Of two entries for a scene the later one counts.</summary>
        public bool HasParentContract(string sceneName) => Array.FindLast(scenes, entry => entry.scene.SceneName == sceneName) is { parentContract.Length: > 0 };
    }

    // Not in the constructor: a service may take its loader before its scene is listed.
    public Scene? Context => field ??= Registry.All.FirstOrDefault(scene => scene.Scope == container);

    public SceneManager Registry => world.Scenes;

    /// <summary>Binds a loader for the container and for every scene below it.</summary>
    public static void Bind(ContainerBuilder builder) => builder.RegisterType<SceneContextLoader>().AsSelf().As<ISceneContextLoader>().InstancePerLifetimeScope();

    public async Task<ISceneContextLoader?> LoadSceneAsync(string sceneName, LoadSceneMode parameters = LoadSceneMode.Single, LoadSceneRelationship relationship = LoadSceneRelationship.None,
        Action<ContainerBuilder>? extraBindings = null, Action<ContainerBuilder>? extraBindingsLate = null, Action<Task<Scene>>? customOperation = null)
    {
        var containerContext = relationship switch
        {
            LoadSceneRelationship.None => null,
            LoadSceneRelationship.Child => Context,
            LoadSceneRelationship.Sibling => (Context ?? throw new InvalidOperationException("Cannot use the sibling relationship when loading scenes from the project-wide context.")).Parent,
            _ => throw new ArgumentOutOfRangeException(nameof(relationship)),
        };
        // Before anything goes: a wrong name would leave an empty screen.
        if (!Registry.IsScene(sceneName))
            throw new SceneLoadException($"There is no scene \"{sceneName}\".");
        var options = new SceneLoadOptions
        {
            Parent = settings?.HasParentContract(sceneName) == true ? null : containerContext,
            InstallBefore = extraBindings,
            InstallAfter = extraBindingsLate,
        };

        await CleanContext(parameters, containerContext);
        var load = parameters == LoadSceneMode.Single && containerContext == null ? Registry.Load(sceneName, options) : Registry.LoadBeside(sceneName, options);
        customOperation?.Invoke(load);
        // At once: a scene that only leads on to another may be gone in a few frames.
        var loader = (await load).Scope.Resolve<SceneContextLoader>();
        for (var frame = 0; frame < SettlingFrames; frame++)
            await After.NextFrame();
        return loader;
    }

    public async Task UnloadSceneAsync(string sceneName, UnloadSceneOptions options = UnloadSceneOptions.None) =>
        await Registry.Unload(new SceneField(sceneName).Scene ?? throw new ArgumentException($"The scene \"{sceneName}\" is not loaded.", nameof(sceneName)));

    async Task CleanContext(LoadSceneMode mode, Scene? containerContext)
    {
        if (mode == LoadSceneMode.Single && containerContext != null)
            foreach (var scene in Registry.All.Where(containerContext.IsAncestorOf).Reverse().ToArray())
                if (scene.IsLoaded)
                    await Registry.Unload(scene);
        await world.UnloadUnusedAssets();
    }
}

/// <summary>Binds the settings of the scene loaders. Nothing in the game uses this class.</summary>
public sealed class SceneContextSettingsInstaller(SceneContextLoader.Settings scenes) : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(scenes);
}
