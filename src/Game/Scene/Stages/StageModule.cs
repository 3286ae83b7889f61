using Quillfen.SceneFieldUtility;

namespace Quillfen.Tallyvale.Core;

/// <summary>
/// Root of a scene that is one part of a larger one. Its object bears the name of that scene.
/// Nothing in the game uses this class. TreasureScene builds all stages.
/// </summary>
public sealed class StageModule : Component
{
    /// <summary>Hides the object once its scene is loaded.</summary>
    public bool deactivateOnStart;

    /// <summary>Scenes that this part brings along.</summary>
    public List<SceneField> subModules = [];

    protected override void OnCreated()
    {
        if (StageModuleManager.Instance == null)
            Log.Error("No module system found");
        else
            StageModuleManager.Instance.RegisterModule(this);
    }
}
