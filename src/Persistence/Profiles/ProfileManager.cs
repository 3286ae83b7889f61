using System.Collections;

namespace Zumlo.Profiles;

/// <summary>Keeps the players of this device, up to a capacity, and tells of every change.</summary>
public sealed class ProfileManager(int capacity = 0) : IProfileManager
{
    readonly List<IProfile> profiles = [];
    readonly List<IObserver<ProfileManagerState>> observers = [];
    string current = "";

    public ProfileManager(IEnumerable<IProfile> profiles) : this()
    {
        this.profiles.AddRange(profiles);
        MakeRoom();
    }

    public event ProfileHandler? onAdded;
    public event ProfileHandler? onRemoved;
    public event ProfileHandler? onUpdated;
    public event ProfileHandler? onSelected;
    public event ProfileManagerStateHandler? onState;

    public int Capacity { get; private set; } = capacity;
    public int Count => profiles.Count;
    public bool IsReadOnly => false;

    /// <summary>Remembered by its id: a current profile that was removed is current again once it is back.</summary>
    public IProfile? Current
    {
        get => Get(current);
        set
        {
            ArgumentNullException.ThrowIfNull(value);
            Expect(Contains(value), value, "{0} not added");
            if (value.Id == current)
                return;
            current = value.Id;
            Tell(onSelected, value);
        }
    }

    public void Add(IProfile item)
    {
        Expect(Count != Capacity, item, "{0} would provoke an excess of capacity");
        Expect(!Contains(item), item, "{0} has already been added");
        profiles.Add(item);
        Tell(onAdded, item);
    }

    public bool Remove(IProfile item)
    {
        Expect(Contains(item), item, "{0} has not been added");
        profiles.Remove(item);
        Tell(onRemoved, item);
        return true;
    }

    public void Update(IProfile profile)
    {
        Expect(Contains(profile), profile, "{0} not added");
        Tell(onUpdated, profile);
    }

    public void Clear()
    {
        profiles.Clear();
        current = "";
        TellState();
    }

    public IProfile? Get(string id) => profiles.Find(profile => profile.Id == id);
    public bool Contains(IProfile item) => profiles.Contains(item);
    public void CopyTo(IProfile[] array, int arrayIndex) => profiles.CopyTo(array, arrayIndex);
    public IEnumerator<IProfile> GetEnumerator() => profiles.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Puts a stored list back. Whoever observes the list hears of it with its next change.</summary>
    public void SetState(ProfileManagerState state)
    {
        profiles.Clear();
        profiles.AddRange(state.profiles);
        MakeRoom();
        current = state.current;
        onState?.Invoke(state);
    }

    /// <summary>A copy of the list; the records kept with each profile are shared.</summary>
    public ProfileManagerState GetState() => new()
    {
        profiles = [.. profiles.Select(static profile => new Profile(profile.Id, profile.Nickname, profile.Metadata))],
        current = current,
    };

    /// <summary>A new observer gets the list at once.</summary>
    public IDisposable Subscribe(IObserver<ProfileManagerState> observer)
    {
        if (!observers.Contains(observer))
        {
            observers.Add(observer);
            observer.OnNext(GetState());
        }
        return new Unsubscriber<ProfileManagerState>(observers, observer);
    }

    static void Expect(bool condition, IProfile profile, string otherwise)
    {
        if (!condition)
            throw new ProfileException(profile, otherwise);
    }

    void Tell(ProfileHandler? handler, IProfile profile)
    {
        handler?.Invoke(profile);
        TellState();
    }

    void TellState()
    {
        onState?.Invoke(GetState());
        if (observers.Count == 0)
            return;
        var state = GetState();
        foreach (var observer in observers.ToArray())
            observer.OnNext(state);
    }

    // A list stored by a roomier release is never cut.
    void MakeRoom()
    {
        while (Capacity < Count)
            Capacity = Capacity == 0 ? 4 : Capacity * 2;
    }
}
