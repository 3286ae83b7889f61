namespace Quillfen.Engine;

/// <summary>Lays out what has changed, once a frame before the picture is drawn.</summary>
public sealed class LayoutPass(World world)
{
    /// <summary>What follows the size of a rectangle, such as a scroll bar, may ask for one more round.</summary>
    const int MostRounds = 3;

    readonly HashSet<Rect> rects = [];
    readonly List<Rect> roots = [];
    int knownTree = -1;

    /// <summary>For code that needs sizes and places at once.</summary>
    public void Update()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            if (knownTree != world.Hooks.TreeChanges)
                FindRoots();
            foreach (var root in roots)
                Component.Try(root, "Layout", 0, static (root, _) => root.LayOutAlone());
            if (!roots.Exists(static root => root.IsStale))
                return;
        }
    }

    internal void Add(Rect rect) => rects.Add(rect);

    internal void Remove(Rect rect) => rects.Remove(rect);

    void FindRoots()
    {
        knownTree = world.Hooks.TreeChanges;
        roots.Clear();
        foreach (var rect in rects)
            if (rect is Canvas || rect.Owner.Parent?.Get<Rect>() is not { IsRunning: true })
            {
                rect.Above = null;
                roots.Add(rect);
            }
        // The outer ones first: a canvas inside another one finds its place through it.
        roots.Sort(static (a, b) => a.Owner.Generation.CompareTo(b.Owner.Generation));
        foreach (var rect in rects)
            rect.FindChildren();
    }
}
