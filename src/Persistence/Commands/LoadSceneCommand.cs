namespace Quillfen.Commands;

/// <summary>Loads a scene, in place of the loaded ones or beside them.</summary>
public sealed class LoadSceneCommand(string scene, bool beside = false) : ICommand
{
    public Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        var scenes = World.Current.Scenes;
        var options = new SceneLoadOptions { Progress = progress };
        return (beside ? scenes.LoadBeside(scene, options) : scenes.Load(scene, options)).WaitAsync(token);
    }
}

public sealed class LoadSceneCommandAsset(string sceneName, bool beside = false) : CommandAsset
{
    readonly LoadSceneCommand command = new(sceneName, beside);

    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null) => command.Execute(token, progress);
}
