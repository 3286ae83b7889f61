using Quillfen.SceneFieldUtility;

namespace Quillfen.Tallyvale.Core;

/// <summary>
/// Builds a large scene out of smaller ones, which it loads beside it one after another.
/// Nothing in the game uses this class. TreasureScene builds all stages.
/// </summary>
public sealed class StageModuleManager : Component
{
    public static StageModuleManager? Instance;

    /// <summary>The first scenes to load.</summary>
    public List<SceneField> bootstrapModules = [];

    public readonly Dictionary<string, StageModule> registeredModules = [];
    public readonly Dictionary<string, bool> loadedModules = [];

    protected override void OnStarted()
    {
        Instance = this;
        Run(Load(bootstrapModules));
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    public void RegisterModule(StageModule module)
    {
        registeredModules.Add(module.Owner.Name, module);
        Run(Load(module.subModules));
    }

    IEnumerator<Wait?> Load(List<SceneField> scenes)
    {
        foreach (var scene in scenes)
        {
            var load = World.Scenes.LoadBeside(scene.SceneName);
            while (!load.IsCompleted)
                yield return null;
            load.GetAwaiter().GetResult(); // a scene that could not be loaded ends the list here
            yield return Wait.EndOfFrame;
            loadedModules.Add(scene.SceneName, false);
            var module = registeredModules[scene.SceneName];
            if (module.deactivateOnStart)
                module.Owner.Active = false;
        }
    }
}
