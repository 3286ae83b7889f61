using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Keeps a student's game in step with the cloud. When the student leaves this device, so does the file, but only if the cloud has it.</summary>
public sealed class ProfileStateCloudSynchronizer(
    IProfileCloudResourcePathProvider pathProvider,
    IProfile profile,
    IProfileSessionManager sessions,
    IFactory<IProfileSession, IProfileStateManager> stateManagers,
    IFactory<IProfile, ICloudStorageServiceWithRefreshableToken> clouds,
    IEnumerable<ISynchronizationTrigger> triggers,
    CloudStorageSynchronizer.Settings settings)
    : Zumlo.Profiles.Synchronization.State.ProfileStateCloudSynchronizer(profile, stateManagers.Create(sessions.GetOrCreate(profile)), clouds.Create(profile), triggers, settings)
{
    /// <summary>The latest version that the cloud is known to have.</summary>
    ICommit? inCloud;

    public override string RemoteResourcePath { get; } = pathProvider.GetRemoteResourcePath(profile, "state");

    public override void Dispose()
    {
        try
        {
            if (inCloud?.Data is { } sent && StateManager.GetState()?.Data is { } saved && saved.AsSpan().SequenceEqual(sent))
                StateManager.SetState(null);
            else
                Log.Info($"The game of {Entity} stays on this device: the cloud may not have all of it");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or DataFolderException)
        {
            Log.Warning($"The game of {Entity} could not be taken off this device: {e.Message}");
        }
        // A list that is cleared keeps its sessions. One that still played would refuse the cloud's game at the child's next sign-in.
        if (sessions.TryGet(Entity, out var session))
            session.PlaySession?.End();
        base.Dispose();
    }

    protected override void OnInCloud(ICommit version) => inCloud = version;
}
