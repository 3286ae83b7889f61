using Quillfen.Commands;
using Quillfen.SceneFieldUtility;
using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale;

/// <summary>Leads from one scene to another. The profile that played is saved and closed before the next one can open.</summary>
public abstract class ProfileSceneCommand : CommandAsset
{
    public sealed override Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        ScTreasure.Inst?.Save(false);
        var load = Load();
        if (!load.IsFaulted) // an unknown scene: the game that stays must still be saved
            ProfileContextManager.Instance?.Owner.Destroy();
        return load;
    }

    /// <summary>Asks for the scene, which comes with the next frame.</summary>
    protected abstract Task Load();
}

/// <summary>Enters the game of the account layer: the first time in a run through one scene, afterwards through another.</summary>
public sealed class ProfileSessionStartCommand : ProfileSceneCommand
{
    public required SceneField firsTimeScene, otherTimeScene;

    int count;

    protected override async Task Load()
    {
        await World.Current.Scenes.Load((count == 0 ? firsTimeScene : otherTimeScene).SceneName);
        count++;
    }
}

/// <summary>Enters the game of the family layer.</summary>
public sealed class StartGameCommand : ProfileSceneCommand
{
    public string mainMenuScene = SceneNames.MainMenu;
    public LoadSceneMode parameters = LoadSceneMode.Single;

    protected override Task Load() => new LoadSceneCommand(mainMenuScene, beside: parameters == LoadSceneMode.Additive).Execute();
}

/// <summary>Leaves it for the parents' area.</summary>
public sealed class LoadGameSettingsMenuCommand : ProfileSceneCommand
{
    public string sceneName = "ZumloFamilyGameMenu";
    public LoadSceneMode parameters = LoadSceneMode.Single;

    protected override Task Load() => new LoadSceneCommand(sceneName, beside: parameters == LoadSceneMode.Additive).Execute();
}

/// <summary>Leads on to another scene as soon as it starts. Nothing in the game uses this class.</summary>
public sealed class SceneLoader(SceneField scene) : Component
{
    protected override void OnStarted() => World.Scenes.Load(scene.SceneName).Forget($"loading {scene}");
}

/// <summary>Shows the menu of the session only in a layer that has sessions.</summary>
public sealed class ProfileSessionMenuVisibilityComponent(IAppContextServiceLayer appContextServiceLayer) : Component
{
    protected override void OnStarted() => Owner.Active = appContextServiceLayer.CanShowProfileSessionMenu();
}
