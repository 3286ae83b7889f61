using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization.State;

/// <summary>Keeps a profile's saved game in step with its copy in the cloud. It owns the state manager.</summary>
public class ProfileStateCloudSynchronizer(
    IProfile profile,
    IProfileStateManager stateManager,
    ICloudStorageServiceWithRefreshableToken cloud,
    IEnumerable<ISynchronizationTrigger>? triggers,
    CloudStorageSynchronizer.Settings? settings) : CloudStorageSynchronizer<IProfile>(profile, cloud, triggers, settings)
{
    /// <summary>Came from the cloud while the child was playing an older one.</summary>
    ICommit? refused;

    public IProfileStateManager StateManager { get; } = stateManager;

    /// <summary>How often the cloud's game has taken the place of the file.</summary>
    public int Restorations { get; private set; }

    /// <summary>Such as that of a child who has left the class: to ask again is of no use.</summary>
    public bool IsRefused => Fault?.GetBaseException() is WebRequestException { ResponseCode: 403 or 404 };

    public override string RemoteResourcePath { get; } = profile.GetCloudResourcePath("state");

    protected override bool LocalExists => StateManager.GetState() != null;

    public override string ToString() => $"{GetType().Name}[{Entity.Id}]";

    public override void Dispose()
    {
        base.Dispose();
        StateManager.Dispose();
    }

    /// <summary>For a pause of play right after the refusal: later the cloud may know more. False if the child has overtaken it.</summary>
    public bool TakeRefusedGame()
    {
        StateManager.StoreOpenGame();
        if (refused == null || GetLocal().CompareTo(refused) != RemoteIsAhead)
            return false;
        Restore(refused);
        (State, Fault) = (SynchronizationState.Synchronized, null);
        return true;
    }

    protected override ICommit GetLocal() => StateManager.GetState() ?? throw new InvalidOperationException($"{Entity} has no local state.");

    protected override Task SetLocal(ICommit commit, CancellationToken cancellationToken)
    {
        try
        {
            Restore(commit);
            return Task.CompletedTask;
        }
        catch (ProfileStateSynchronizationException e)
        {
            refused = commit;
            throw new SynchronizationException(State, e);
        }
    }

    /// <summary>A game that was refused because the child was playing gets another chance.</summary>
    protected override async Task<SynchronizationState> RecoverState(SynchronizationState state, CancellationToken cancellationToken)
    {
        var result = await base.RecoverState(state, cancellationToken);
        return result == SynchronizationState.Faulted && Fault?.InnerException is ProfileStateSynchronizationException
            ? await ResolveState(StateBeforeFault, cancellationToken)
            : result;
    }

    void Restore(ICommit commit)
    {
        StateManager.SetState(commit);
        refused = null;
        Restorations++;
    }

    protected override void OnOutdatedClientSynchronizationException() => throw new NotImplementedException("This saved game needs a newer release.");
}

public sealed class ProfileStateSynchronizerFactory(
    ICloudStorageServiceWithRefreshableToken cloud,
    IFactory<IEnumerable<ISynchronizationTrigger>> triggerFactory,
    IFactory<IProfile, IProfileStateManager> storageFactory,
    IFactory<CloudStorageSynchronizer.Settings> settingsFactory) : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument) =>
        new ProfileStateCloudSynchronizer(argument, storageFactory.Create(argument), cloud, triggerFactory.Create(), settingsFactory.Create());
}
