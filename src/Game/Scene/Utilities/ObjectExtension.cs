namespace Quillfen.Tallyvale.Utilities;

public static partial class ObjectExtension
{
    /// <summary>Destroys everything directly below this object at once.</summary>
    public static void ClearAllChild(this SceneObject thing)
    {
        foreach (var child in thing.Children.ToArray())
            child.DestroyNow();
    }

    /// <summary>Whether the object itself carries a component of this class.</summary>
    public static bool IsTypeOf<T>(this SceneObject thing) where T : Component => thing.Get<T>() != null;
}
