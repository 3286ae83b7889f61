using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization.State;

/// <summary>This device's side of a profile's game state: it publishes every new version and takes those from elsewhere.</summary>
public interface IProfileStateManager : IObservable<ICommit>, IDisposable
{
    /// <summary>Whether there is anything to lose.</summary>
    bool HasProgress { get; }

    ICommit? GetState();

    /// <summary>Makes a version the local state; nothing resets it.</summary>
    void SetState(ICommit? commit);

    /// <summary>Writes what is played at this moment.</summary>
    void StoreOpenGame();
}

/// <summary>A profile's state cannot be taken now.</summary>
public sealed class ProfileStateSynchronizationException(IProfile profile, string message) : Exception(message)
{
    public IProfile Profile { get; } = profile;
}
