using System.Collections;

namespace Quillfen.Tallyvale;

/// <summary>A queue that forgets its oldest item when it is full.</summary>
public sealed class CappedQueue<T>(int capacity) : IReadOnlyCollection<T>
{
    readonly Queue<T> items = new();

    /// <summary>Keeps the first items, as many as there is room for.</summary>
    public CappedQueue(int capacity, IEnumerable<T> first) : this(capacity) => AddRange(first.Take(capacity));

    public event Action? OnCapacityReached;

    public int Count => items.Count;

    public void Enqueue(T item)
    {
        if (Count >= capacity)
        {
            OnCapacityReached?.Invoke();
            Dequeue(Count - capacity + 1);
        }
        items.Enqueue(item);
    }

    public void Dequeue(int amount)
    {
        for (; amount > 0 && Count > 0; amount--)
            items.Dequeue();
    }

    public void AddRange(IEnumerable<T> more)
    {
        foreach (var item in more)
            Enqueue(item);
    }

    public IEnumerator<T> GetEnumerator() => items.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
