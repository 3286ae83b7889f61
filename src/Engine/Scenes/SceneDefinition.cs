using Autofac;

namespace Quillfen.Engine;

/// <summary>How a scene comes about: the services it brings along, and its objects, built from the scope that holds them.</summary>
public sealed record SceneDefinition(string Name, Func<IComponentContext, IEnumerable<SceneObject>> Build)
{
    public Action<ContainerBuilder>? Install { get; init; }

    /// <summary>False for a scene that makes sense only when another one leads to it.</summary>
    public bool StandsAlone { get; init; } = true;

    /// <summary>Further names under which other scenes find this one.</summary>
    public IReadOnlyList<string> ContractNames { get; init; } = [];

    /// <summary>The scene takes the loaded one of this contract name as its parent, and may be given no other.</summary>
    public string? ParentContract { get; init; }
}

/// <summary>What the caller of a load may add to a scene.</summary>
public sealed record SceneLoadOptions
{
    /// <summary>A loaded scene whose services the new one sees; without it those of the application.</summary>
    public Scene? Parent { get; init; }

    /// <summary>Bindings that run before the scene's own, which may then replace them.</summary>
    public Action<ContainerBuilder>? InstallBefore { get; init; }

    /// <summary>Bindings that run after the scene's own and replace them.</summary>
    public Action<ContainerBuilder>? InstallAfter { get; init; }

    /// <summary>Told how far the load is, from 0 to 1.</summary>
    public IProgress<float>? Progress { get; init; }
}

/// <summary>A scene that cannot be loaded: its name is unknown, or building it failed.</summary>
public sealed class SceneLoadException(string message, Exception? cause = null) : Exception(message, cause);
