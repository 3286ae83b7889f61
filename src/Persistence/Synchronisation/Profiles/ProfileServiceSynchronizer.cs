/*
 * Decides by the last agreed nickname which way a request goes: from Synchronized a differing name
 * is sent, otherwise the server's name is fetched and overwrites even a local change.
 * SynchronizerBase calls the step, stores the state it returns and turns a
 * SynchronizationException into the fault. The factory below supplies triggers and settings to
 * each synchronizer it makes.
 */
using Zumlo.Synchronization;
using static Zumlo.Synchronization.SynchronizationState;

namespace Zumlo.Profiles.Synchronization;

/// <summary>Keeps a profile's nickname in step with the server: one that was changed here is sent, else the server's is taken.</summary>
public sealed class ProfileServiceSynchronizer(
    IProfile profile, IProfileService service, IEnumerable<ISynchronizationTrigger>? triggers, SynchronizerBase.DebugSettings debugSettings)
    : SynchronizerBase<IProfile>(profile, triggers, debugSettings)
{
    /// <summary>What was last agreed with the server.</summary>
    string cachedNickname = profile.Nickname;

    public IProfile Profile => Entity;

    public override string ToString() => $"{GetType().Name}({Profile.Id})";

    protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
    {
        switch (state)
        {
            case Synchronized when Profile.Nickname != cachedNickname:
                // Kept apart because the name may change again during the call: it then still
                // differs from the cache and goes out next time.
                var sent = Profile.Nickname;
                await service.Update(Profile, cancellationToken);
                // A newer request cancels this one, whose late answer must not touch the cache.
                cancellationToken.ThrowIfCancellationRequested();
                cachedNickname = sent;
                return Synchronized;
            case None or NonSynchronized or Synchronized:
                var remote = await service.Get(Profile.Id, cancellationToken);
                cancellationToken.ThrowIfCancellationRequested();
                Profile.Nickname = cachedNickname = remote.Nickname;
                return Synchronized;
            case Faulted:
                // One level deep at most, as StateBeforeFault is never Faulted.
                return await SynchronizeState(StateBeforeFault, cancellationToken);
            default:
                throw new ArgumentOutOfRangeException(nameof(state));
        }
    }
}

public sealed class ProfileServiceSynchronizerFactory(
    IProfileService profileService,
    IFactory<IEnumerable<ISynchronizationTrigger>> triggerFactory,
    IFactory<SynchronizerBase.DebugSettings> settingsFactory) : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument) =>
        new ProfileServiceSynchronizer(argument, profileService, triggerFactory.Create(), settingsFactory.Create());
}
