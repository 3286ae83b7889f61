/*
 * Answers each request with Synchronized whatever state it starts from, and has no triggers, so
 * requests come only from callers; the factory makes a new one at each call.
 */
using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization;

/// <summary>For a profile that lives on this device only: it is always in step.</summary>
public sealed class ProfileSynchronizerStub(IProfile profile) : SynchronizerBase<IProfile>(profile, null, new(enabled: true, new Colour(0, 1, 1)))
{
    public override string ToString() => $"{base.ToString()}({Entity.Id})";

    /// <summary>
    /// State stays None until a first request has stored this result.
    /// </summary>
    protected override Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken) =>
        Task.FromResult(SynchronizationState.Synchronized);
}

public sealed class ProfileSynchronizerFactoryStub : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument) => new ProfileSynchronizerStub(argument);
}
