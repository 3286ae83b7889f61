using Vexo.Persistence;

namespace Zumlo.Profiles;

/// <summary>The players of this device, in order, and which of them is current.</summary>
public interface IProfileManager : ICollection<IProfile>, IStateable<ProfileManagerState>, IObservable<ProfileManagerState>
{
    event ProfileHandler? onAdded;
    event ProfileHandler? onRemoved;
    event ProfileHandler? onUpdated;
    event ProfileHandler? onSelected;

    int Capacity { get; }
    IProfile? Current { get; set; }

    /// <summary>Tells that a profile of the list has been edited.</summary>
    void Update(IProfile profile);

    IProfile? Get(string id);
}

/// <summary>Something whose whole state can be taken and put back.</summary>
public interface IStateable<T>
{
    void SetState(T state);
    T GetState();
}

/// <summary>A list of players as it is stored.</summary>
public sealed class ProfileManagerState : ICheckedRecord
{
    public List<Profile> profiles = [];
    public string current = "";
    public int capacity;
}

public delegate void ProfileManagerStateHandler(ProfileManagerState state);

public static class IProfileManagerExtensions
{
    public static void AddAndSelect(this IProfileManager manager, IProfile profile)
    {
        manager.Add(profile);
        manager.Current = profile;
    }
}
