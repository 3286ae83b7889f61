namespace Zumlo.Profiles;

/// <summary>Follows a list of players and keeps exactly one session for each.</summary>
public abstract class ProfileSessionManager : IProfileSessionManager
{
    readonly IProfileManager profileManager;
    readonly OrderedDictionary<IProfile, IProfileSession> map = [];

    /// <summary>Already makes sessions: a subclass takes what they need through its primary constructor, which is set before this runs.</summary>
    protected ProfileSessionManager(IProfileManager profileManager)
    {
        this.profileManager = profileManager;
        profileManager.onAdded += OnAdded;
        profileManager.onRemoved += OnRemoved;
        foreach (var profile in profileManager)
            OnAdded(profile);
    }

    public virtual IEnumerable<IProfileSession> Sessions => map.Values;

    public virtual void Dispose()
    {
        profileManager.onAdded -= OnAdded;
        profileManager.onRemoved -= OnRemoved;
        map.Clear();
    }

    public virtual IProfileSession Create(IProfile argument) =>
        map.ContainsKey(argument) ? throw new InvalidOperationException($"{argument} already added") : map[argument] = CreateProfileContext(argument);

    /// <summary>Forgets a session without quitting it.</summary>
    public virtual void Remove(IProfile profile)
    {
        if (!map.Remove(profile))
            throw new InvalidOperationException($"{profile} not added");
    }

    protected abstract IProfileSession CreateProfileContext(IProfile profile);

    void OnAdded(IProfile profile) => this.GetOrCreate(profile);

    void OnRemoved(IProfile profile)
    {
        if (map.ContainsKey(profile))
            Remove(profile);
    }
}
