using Autofac;

namespace Quillfen.Engine;

/// <summary>A thing that can be copied into a scene as often as needed.</summary>
public sealed class Template(string name, Func<IComponentContext, SceneObject> build)
{
    public string Name { get; } = name;

    /// <summary>A copy below a parent, or at the root of the active scene. Its components are created and enabled before this returns.</summary>
    public SceneObject Copy(SceneObject? parent = null)
    {
        var scene = parent?.Scene ?? World.Current.Scenes.Active;
        var copy = build(scene.Scope);
        copy.Name += "(Clone)";
        if (parent == null)
            scene.Add(copy);
        else
            parent.Add(copy);
        return copy;
    }
}
