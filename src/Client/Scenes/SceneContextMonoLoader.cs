using Autofac;
using Quillfen.SceneFieldUtility;
using Quillfen.Transitions;

namespace Quillfen.Tallyvale;

/// <summary>Is played before a scene is loaded.</summary>
public interface ISceneLoaderAnimation
{
    Task Animate();
}

/// <summary>Loads a scene when it is told to, or by itself at a certain moment. Nothing in the game uses this class.</summary>
public class SceneContextMonoLoader(ISceneContextLoader loader, ITransitioner transitioner, SceneContextMonoLoader.Settings settings, ISceneLoaderAnimation? loaderAnimation = null) : Component
{
    public enum LoadEvent { None = 0, Created = 1, Started = 2, Escape = 3 }

    public sealed record Settings(SceneField sceneToLoad)
    {
        public bool transitionEnabled;
        public LoadEvent loadOnEvent;
        public LoadSceneMode parameters;
        public LoadSceneRelationship relationship = LoadSceneRelationship.Child;

        /// <summary>When set, the scene is loaded as seen from that one.</summary>
        public string ancestorContextContractOrSceneName = "";

        public Action<ContainerBuilder>? extraBindings;
    }

    Task? loading;

    /// <summary>Whether a load has ever come to its end.</summary>
    public bool IsLoaded { get; set; }

    public LoadEvent LoadOnEvent { get; set; } = settings.loadOnEvent;
    public SceneField SceneToLoad => settings.sceneToLoad;
    public LoadSceneMode Parameters => settings.parameters;
    public LoadSceneRelationship Relationship => settings.relationship;
    public string AncestorContextContractOrSceneName => settings.ancestorContextContractOrSceneName;

    protected override void OnCreated() => LoadAt(LoadEvent.Created);
    protected override void OnStarted() => LoadAt(LoadEvent.Started);

    protected override void OnFrame()
    {
        if (World.Input.WasReleased(Key.Escape))
            LoadAt(LoadEvent.Escape);
    }

    public void Load() => _ = LoadAsync();

    /// <summary>Never fails: a failure is logged, and leaves the cover on the screen. A second call meanwhile joins the first.</summary>
    public Task LoadAsync() => loading is { IsCompleted: false } ? loading : loading = TryLoad();

    void LoadAt(LoadEvent moment)
    {
        if (LoadOnEvent == moment)
            Load();
    }

    // Takes no life token: the load may unload this very component, and the cover must still lift.
    async Task TryLoad()
    {
        if (SceneToLoad.Scene != null)
        {
            Log.Warning($"Scene {SceneToLoad.SceneName} already loaded, skipping load");
            return;
        }
        try
        {
            if (loaderAnimation != null)
                await loaderAnimation.Animate();
            await (settings.transitionEnabled ? transitioner.Transition(_ => LoadScene()) : LoadScene());
            IsLoaded = true;
        }
        catch (Exception e)
        {
            Log.Fault(e, $"load of the scene \"{SceneToLoad.SceneName}\"");
        }
    }

    Task<ISceneContextLoader?> LoadScene() => AncestorContextContractOrSceneName == ""
        ? loader.LoadSceneAsync(SceneToLoad.SceneName, Parameters, Relationship, settings.extraBindings)
        : loader.LoadSceneInAncestorContext(AncestorContextContractOrSceneName, SceneToLoad.SceneName, Parameters, Relationship, settings.extraBindings);
}
