namespace Quillfen.Tallyvale.Utilities;

/// <summary>
/// Keeps hidden copies of a template and lends them out, for things that come and go too often to be made each time.
/// Nothing in the game uses this class.
/// </summary>
public sealed class ObjectPool
{
    readonly List<SceneObject> m_Pool = [];
    readonly Template m_Prefab;
    readonly int m_ExpentionSize;
    readonly SceneObject m_Container;

    /// <summary>Where the search for a free copy begins.</summary>
    int loopIdx;

    /// <param name="initialise">Gets each of the first copies, but none of those that are added later.</param>
    public ObjectPool(Template template, int initialSize, int growth, Action<SceneObject>? initialise = null)
    {
        (m_Prefab, m_ExpentionSize) = (template, growth);
        m_Container = World.Current.Scenes.Active.Add(new($"{template.Name} Pool"));
        Grow(initialSize);
        if (initialise != null)
            ApplyOnPool(initialise);
    }

    public SceneObject Instantiate(Vector3 position = default, Vector3 angles = default)
    {
        var thing = Get();
        (thing.Position, thing.Angles, thing.Active) = (position, angles, true);
        return thing;
    }

    public void Release(SceneObject thing)
    {
        thing.Active = false;
        thing.SetParent(m_Container);
    }

    public void Release(List<SceneObject> things) => things.ForEach(Release);

    public void ApplyOnPool(Action<SceneObject> operation) => m_Pool.ForEach(operation);

    public void Delete()
    {
        ApplyOnPool(static thing => thing.Destroy());
        m_Container.Destroy();
        m_Pool.Clear();
    }

    SceneObject Get()
    {
        for (var tries = 0; tries < m_Pool.Count; tries++, loopIdx = (loopIdx + 1) % m_Pool.Count)
            if (!m_Pool[loopIdx].Active)
                return m_Pool[loopIdx];
        Log.Info($"Need Pool Expention for the pool of {m_Prefab.Name}");
        loopIdx = m_Pool.Count;
        Grow(m_ExpentionSize + 1);
        return m_Pool[loopIdx];
    }

    void Grow(int count)
    {
        for (var i = 0; i < count; i++)
        {
            m_Pool.Add(m_Prefab.Copy(m_Container));
            m_Pool[^1].Active = false;
        }
    }
}
