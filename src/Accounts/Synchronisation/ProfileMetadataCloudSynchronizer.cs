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
    /// <summary>Face and language as the cloud had them last. Another one was chosen here, as was a language that has not been sent.</summary>
    (string? Face, string? Language) known = (profile.GetAvatar(), profile.Get<UnsentChoice>() == null ? profile.GetCultureName() : null);

    public override string RemoteResourcePath { get; } = pathProvider.GetRemoteResourcePath(profile, "metadata");

    protected override DateTime? EarlierEdit => Entity.Get<UnsentChoice>()?.madeAt;

    protected override bool Merges => true;

    protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
    {
        var result = await base.SynchronizeState(state, cancellationToken);
        // A choice that is made meanwhile cancels this request.
        if (result == SynchronizationState.Synchronized && Entity.Metadata.RemoveAll(static record => record is UnsentChoice) > 0)
            TellList();
        return result;
    }

    protected override async Task SetLocal(ICommit commit, CancellationToken cancellationToken)
    {
        var face = Entity.GetAvatar();
        await base.SetLocal(commit, cancellationToken);
        // A student who has not chosen yet keeps the face that was drawn here.
        if (IsBlank(Entity.GetAvatar()) && !IsBlank(face))
            Entity.SetAvatar(face);
        TellList();
    }

    /// <summary>Who chooses a language here may have another face by now, and the other way round.</summary>
    protected override void Merge(ICommit remote)
    {
        var (face, language) = (Entity.GetAvatar(), Entity.GetCultureName());
        Merge(remote, () =>
        {
            if (face != known.Face || IsBlank(Entity.GetAvatar()))
                Entity.SetAvatar(face);
            if (language != known.Language)
                Entity.SetCultureName(language);
        });
        TellList();
    }

    protected override void OnInCloud(ICommit version) => known = (Entity.GetAvatar(), Entity.GetCultureName());

    static bool IsBlank(string? avatar) => avatar is null or "" or StudentLoginAccessController.NoAvatar;

    void TellList()
    {
        InNextFrame().Forget($"the news of {Entity}");

        async Task InNextFrame()
        {
            await After.NextFrame();
            if (profileManager.Contains(Entity))
                profileManager.Update(Entity);
        }
    }
}
