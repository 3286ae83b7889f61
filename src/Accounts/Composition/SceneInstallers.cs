using Quillfen.SceneFieldUtility;

namespace Quillfen.AccountServices;

/// <summary>What an edition adds to the services of one scene.</summary>
public sealed record SceneInstaller(SceneField sceneField, params Module[] installers);

/// <summary>Runs the installers that are listed for its scene.</summary>
public sealed class LoginAccessSceneInstaller(string scene, IEnumerable<SceneInstaller> sceneInstallers) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        foreach (var installer in sceneInstallers.Where(entry => entry.sceneField.SceneName == scene).SelectMany(static entry => entry.installers))
            builder.RegisterModule(installer);
    }
}

/// <summary>Gives the application and each scene a scene loader of its own.</summary>
public sealed class SceneContextHierarchyScriptableInstaller(SceneContextLoader.Settings settings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        SceneContextLoader.Bind(builder);
        builder.RegisterInstance(settings);
    }
}
