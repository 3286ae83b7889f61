using System.Collections;

namespace Vexo.Core;

/// <summary>A piece of content that has a name.</summary>
public interface IEngineObject
{
    string Name { get; }
}

/// <summary>A list of content in which nothing stands twice. Nothing in the game uses this class.</summary>
public class AssetCollection<T> : ICollection<T>, IEngineObject where T : IEngineObject
{
    readonly List<T> items = [];

    public string Name { get; init; } = "";
    public int Count => items.Count;

    /// <summary>A note for its users: no change is refused.</summary>
    public bool IsReadOnly { get; init; }

    public void Add(T item)
    {
        if (Contains(item))
            throw new ArgumentException($"Item {item.Name} is already contained by asset collection {Name}");
        items.Add(item);
    }

    public bool Remove(T item) => items.Remove(item);
    public void Clear() => items.Clear();
    public bool Contains(T item) => items.Contains(item);
    public void CopyTo(T[] array, int arrayIndex) => items.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
