using System.Diagnostics.CodeAnalysis;
using Autofac;

namespace Quillfen.Tallyvale;

[SuppressMessage("Naming", "CA1720", Justification = "A single scene, not the number type.")]
public enum LoadSceneMode
{
    /// <summary>In place of the scenes that are there.</summary>
    Single = 0,
    Additive = 1,
}

/// <summary>Whose services a new scene sees: only the application's, those of the scene that loads it, or those of that one's parent.</summary>
public enum LoadSceneRelationship { None = 0, Child = 1, Sibling = 2 }

/// <summary>Scenes take all their objects with them in either case.</summary>
public enum UnloadSceneOptions { None = 0, UnloadAllEmbeddedSceneObjects = 1 }

/// <summary>Loads scenes into the tree of scenes, seen from one of them.</summary>
public interface ISceneContextLoader
{
    /// <summary>The scene that this loader belongs to; null for the application's own.</summary>
    Scene? Context { get; }

    SceneManager Registry { get; }

    /// <summary>Gives the loader of the new scene, or null where a loader that wraps another has decided against the load.</summary>
    /// <param name="extraBindings">Go before the scene's own bindings.</param>
    /// <param name="extraBindingsLate">Go after them, and so replace them.</param>
    /// <param name="customOperation">Is handed the engine's load as soon as it has begun.</param>
    Task<ISceneContextLoader?> LoadSceneAsync(string sceneName, LoadSceneMode parameters = LoadSceneMode.Single, LoadSceneRelationship relationship = LoadSceneRelationship.None,
        Action<ContainerBuilder>? extraBindings = null, Action<ContainerBuilder>? extraBindingsLate = null, Action<Task<Scene>>? customOperation = null);

    Task UnloadSceneAsync(string sceneName, UnloadSceneOptions options = UnloadSceneOptions.None);
}

/// <summary>Nothing in the game uses this class.</summary>
public static class ISceneContextLoaderExtensions
{
    /// <summary>Loads as seen from the loader's own scene or one above it, found by its name or a contract name.</summary>
    public static async Task<ISceneContextLoader?> LoadSceneInAncestorContext(this ISceneContextLoader loader, string ancestorContractOrSceneName, string sceneName,
        LoadSceneMode parameters = LoadSceneMode.Single, LoadSceneRelationship relationship = LoadSceneRelationship.Child,
        Action<ContainerBuilder>? extraBindings = null, Action<ContainerBuilder>? extraBindingsLate = null, Action<Task<Scene>>? customOperation = null)
    {
        var candidates = loader.Context is { } own ? own.GetAncestorContexts(loader.Registry).Prepend(own) : [];
        if (candidates.FirstOrDefault(context => context.IsAncestorOrContractScene(ancestorContractOrSceneName)) is not { IsLoaded: true } target)
            throw new InvalidOperationException($"Scene {loader.Context?.Name} has no ancestor with contract {ancestorContractOrSceneName}");
        return await target.Scope.Resolve<ISceneContextLoader>().LoadSceneAsync(sceneName, parameters, relationship, extraBindings, extraBindingsLate, customOperation);
    }

    public static bool IsAncestorOrContractScene(this Scene context, string name) => context.Name == name || context.ContractNames.Contains(name);
}

/// <summary>Ways up the tree of scenes. Lists are in the order of loading.</summary>
public static class SceneContextExtensions
{
    public static IEnumerable<Scene> GetParentContexts(this Scene context, SceneManager registry) => registry.All.Where(scene => scene == context.Parent);
    public static Scene? GetParentContext(this Scene context, SceneManager registry) => context.GetParentContexts(registry).FirstOrDefault();
    public static IEnumerable<Scene> GetAncestorContexts(this Scene context, SceneManager registry) => registry.All.Where(scene => scene.IsAncestorOf(context));
    public static bool IsAncestorOf(this Scene context, Scene candidate) => candidate.Parent is { } parent && (parent == context || context.IsAncestorOf(parent));
}
