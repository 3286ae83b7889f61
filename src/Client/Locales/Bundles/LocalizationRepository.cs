/*
 * Stores the localizations of one type by key, in the order they were added. The type manager
 * fills it from bundles and asks it for single items; the untyped Add and Remove cast their item
 * and pass it to the typed ones. Looking up a missing key gives null, and removing one does
 * nothing.
 */
using System.Collections;

namespace Vexo.Glocalization.Internal;

/// <summary>What the loaded bundles of one locale hold of one type.</summary>
public interface ILocalizationRepository : IEnumerable<ILocalization>
{
    Type GetLocalizationType();
    bool ContainsKey(string key);
    void Add(ILocalization item);
    void Remove(string key);
    void Remove(ILocalization item);
    ILocalization? GetLocalizationNonGeneric(string key);
    IEnumerable<string> Keys { get; }
}

public interface ILocalizationRepository<T> : ILocalizationRepository where T : class
{
    void Add(ILocalization<T> item);
    T? Get(string key);
    ILocalization<T>? GetLocalization(string key);
    void Remove(ILocalization<T> item);
}

public sealed class LocalizationRepository<T> : ILocalizationRepository<T> where T : class
{
    readonly OrderedDictionary<string, ILocalization<T>> localizationMap = [];

    /// <summary>
    /// A live view: it follows later changes, and adding an item during a walk over it makes the
    /// walk fail.
    /// </summary>
    public IEnumerable<string> Keys => localizationMap.Keys;

    public Type GetLocalizationType() => typeof(T);
    public bool ContainsKey(string key) => localizationMap.ContainsKey(key);

    /// <summary>
    /// Null means either that the key is missing or that its resource is null; GetLocalization
    /// tells the two apart.
    /// </summary>
    public T? Get(string key) => GetLocalization(key)?.Resource;
    public ILocalization<T>? GetLocalization(string key) => localizationMap.GetValueOrDefault(key);
    public ILocalization? GetLocalizationNonGeneric(string key) => GetLocalization(key);

    /// <summary>A key that is there already is an error.</summary>
    public void Add(ILocalization<T> item) => localizationMap.Add(item.Key, item);
    /// <summary>
    /// An item of another resource type fails in the cast, before the map is touched.
    /// </summary>
    public void Add(ILocalization item) => Add((ILocalization<T>)item);

    public void Remove(string key) => localizationMap.Remove(key);

    /// <summary>Removes whatever lies under the item's key.</summary>
    public void Remove(ILocalization<T> item) => Remove(item.Key);
    public void Remove(ILocalization item) => Remove((ILocalization<T>)item);

    public IEnumerator<ILocalization> GetEnumerator() => localizationMap.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
