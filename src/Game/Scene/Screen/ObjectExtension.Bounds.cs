namespace Quillfen.Tallyvale.Utilities;

// How much room an object takes.
public static partial class ObjectExtension
{
    /// <summary>The box around what is drawn; without anything to draw, the object's place.</summary>
    public static Bounds BoundsRender(this SceneObject thing, bool recursive = true) =>
        BoundsOf<Visual>(thing, recursive, static visual => visual.Bounds);

    /// <summary>The box around what can be hit; without a collider, the object's place.</summary>
    public static Bounds BoundsCollider(this SceneObject thing, bool recursive = true) =>
        BoundsOf<Collider>(thing, recursive, static collider => collider.Bounds);

    static Bounds BoundsOf<T>(SceneObject thing, bool recursive, Func<T, Box> measure) where T : Component
    {
        var found = new Bounds(thing.Position, default);
        Add(thing);
        return found;

        void Add(SceneObject at)
        {
            if (at.Get<T>() is { } part)
            {
                var box = measure(part);
                var bounds = new Bounds(new(box.Centre, at.Position.Z), new(box.Size, 0));
                found = found.Size == default ? bounds : found.Join(bounds);
            }
            if (recursive)
                foreach (var child in at.Children)
                    Add(child);
        }
    }
}
