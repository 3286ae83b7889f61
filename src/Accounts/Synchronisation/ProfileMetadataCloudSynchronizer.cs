using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Keeps a student's face and language in step with the cloud, and tells the list of those that came from there.</summary>
public sealed class ProfileMetadataCloudSynchronizer(
    IProfileManager profileManager,
    IProfileCloudResourcePathProvider pathProvider,
    IProfile profile,
    IFactory<IProfile, ICloudStorageServiceWithRefreshableToken> clouds,
    IEnumerable<ISynchronizationTrigger> triggers,
    CloudStorageSynchronizer.Settings settings)
    : Zumlo.Profiles.Synchronization.Metadata.ProfileMetadataCloudSynchronizer(profile, clouds.Create(profile), triggers, settings)
{
    public override string RemoteResourcePath { get; } = pathProvider.GetRemoteResourcePath(profile, "metadata");

    protected override async Task SetLocal(ICommit commit, CancellationToken cancellationToken)
    {
        await base.SetLocal(commit, cancellationToken);
        TellList().Forget($"the news of {Entity}");
    }

    async Task TellList()
    {
        await After.NextFrame();
        if (profileManager.Contains(Entity))
            profileManager.Update(Entity);
    }
}
