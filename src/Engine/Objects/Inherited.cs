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

    /// <summary>Below zero if the one comes first in their common tree, as it is drawn: an object comes before all below it.</summary>
    internal static int CompareInTree(SceneObject one, SceneObject other)
    {
        var (left, right) = (one, other);
        while (left.Generation > right.Generation)
            left = left.Parent!;
        while (right.Generation > left.Generation)
            right = right.Parent!;
        if (left == right)
            return one.Generation - other.Generation; // one of them lies below the other

        while (left.Parent != right.Parent)
            (left, right) = (left.Parent!, right.Parent!);
        return left.Parent is { } fork ? fork.children.IndexOf(left) - fork.children.IndexOf(right) : 0;
    }
}
