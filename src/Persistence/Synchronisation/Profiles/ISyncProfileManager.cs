using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization;

/// <summary>The players of this device, kept in step with their copies elsewhere.</summary>
public interface ISyncProfileManager : IProfileManager
{
    /// <summary>Makes the list that of the server and synchronizes everyone in it. Gives the server's list.</summary>
    /// <param name="token">Cancels all of it.</param>
    /// <param name="catchException">Tells which failures of single profiles are to be ignored.</param>
    Task<List<IProfile>> Synchronize(CancellationToken token, Func<IProfile, Exception, bool>? catchException = null);

    /// <summary>Fails with a <see cref="ProfileSynchronizationException"/> when the profile's synchronizer ends faulted.</summary>
    Task<IProfile> Synchronize(IProfile profile, CancellationToken token);

    Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token);
}

public sealed class ProfileSynchronizationException(IProfile profile, SynchronizationException exception) : SynchronizationException(exception.State, exception)
{
    public IProfile Profile { get; } = profile;
}

/// <summary>Changes of the list that are made only after the profile's synchronization has succeeded.</summary>
public static class ISyncProfileManagerExtensions
{
    public static async Task<IProfile> SynchronizedAddAndSelect(this ISyncProfileManager manager, IProfile profile, CancellationToken token)
    {
        manager.AddAndSelect(await manager.Synchronize(profile, token));
        return profile;
    }

    public static async Task<IProfile> SynchronizedAdd(this ISyncProfileManager manager, IProfile profile, CancellationToken token)
    {
        manager.Add(await manager.Synchronize(profile, token));
        return profile;
    }

    public static async Task<IProfile> SynchronizedRemove(this ISyncProfileManager manager, IProfile profile, CancellationToken token)
    {
        manager.Remove(await manager.Synchronize(profile, token));
        return profile;
    }

    public static async Task<IProfile> SynchronizedUpdate(this ISyncProfileManager manager, IProfile profile, CancellationToken token)
    {
        profile.InternalUpdate();
        manager.Update(await manager.Synchronize(profile, token));
        return profile;
    }
}
