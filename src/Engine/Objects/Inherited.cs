namespace Quillfen.Engine;

/// <summary>What the groups and masks on and above an object leave of it.</summary>
/// <param name="Window">The part of the world in which it is seen and hit; null: everywhere.</param>
public readonly record struct Inherited(float Alpha, bool Interactable, bool IsHit, Box? Window)
{
    internal static readonly Inherited All = new(1, true, true, null);

    internal bool LetsHit(Vector2 point) => IsHit && Alpha > 0 && (Window?.Contains(point) ?? true);
}

/// <summary>A component that has a say in how its object and everything below it is seen and hit.</summary>
interface IEnclosure
{
    Inherited Restrict(Inherited outer);
}

// What an object gets from the tree that it hangs in.
public sealed partial class SceneObject
{
    // PERF: asked for everything that is drawn, in every frame; most objects have no enclosure above them.
    SceneObject? enclosed;
    int enclosedInTree = -1;

    public Inherited Inherited
    {
        get
        {
            if (Enclosed is not { } nearest)
                return Inherited.All;
            var inherited = nearest.Parent?.Inherited ?? Inherited.All;
            foreach (var component in nearest.components)
                if (component is IEnclosure enclosure)
                    inherited = enclosure.Restrict(inherited);
            return inherited;
        }
    }

    /// <summary>How many objects lie above this one.</summary>
    internal int Generation => Parent == null ? 0 : Parent.Generation + 1;

    /// <summary>This object or the nearest above it that carries an enclosure.</summary>
    SceneObject? Enclosed
    {
        get
        {
            if (enclosedInTree != world?.Hooks.TreeChanges)
                (enclosed, enclosedInTree) = (Get<IEnclosure>() != null ? this : Parent?.Enclosed, world?.Hooks.TreeChanges ?? -1);
            return enclosed;
        }
    }

    /// <summary>Below zero if the one comes first in their common tree, as it is drawn.</summary>
    internal static int CompareInTree(SceneObject one, SceneObject other)
    {
        var (a, b) = (one.Generation, other.Generation);
        if (a != b)
            return (a > b ? CompareInTree(one.Parent!, other) : CompareInTree(one, other.Parent!)) is not 0 and var order ? order : a - b;
        if (one.Parent == null || other.Parent == null)
            return 0;
        return one.Parent == other.Parent ? one.Parent.children.IndexOf(one) - one.Parent.children.IndexOf(other) : CompareInTree(one.Parent, other.Parent);
    }
}
