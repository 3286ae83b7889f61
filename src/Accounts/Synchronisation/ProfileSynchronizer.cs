using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Keeps a student in step with three copies: the game and the face in the cloud, name and classes at the backend.</summary>
public sealed class ProfileSynchronizer(IProfile profile, IEnumerable<IFactory<IProfile, ISynchronizer<IProfile>>> factories, IEnumerable<ISynchronizationTrigger> triggers)
    : CompositeSynchronizer<IProfile>(profile, factories.Select(factory => factory.Create(profile)), triggers)
{
    public override async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
    {
        await Task.WhenAll(Synchronizers.Select(child => child.SynchronizeWithRenewal(cancellationToken)));
        return State;
    }
}

/// <summary>Gives each profile its synchronizer when it first needs one. That of a local profile sends nothing.</summary>
public sealed class ProfileSynchronizerManager(IFactory<IProfile, ISynchronizer<IProfile>> factory) : SynchronizerManager<IProfile>
{
    readonly ProfileSynchronizerFactoryStub factoryStub = new();

    public override ISynchronizer<IProfile> Create(IProfile argument)
    {
        if (map.ContainsKey(argument))
            throw new ProfileException(argument, "{0} synchronizer already created");
        var synchronizer = map[argument] = (argument.IsOnline() ? factory : factoryStub).Create(argument);
        (synchronizer as IInitializable)?.Initialize();
        return synchronizer;
    }
}

/// <summary>Says where one of a profile's files lies in the cloud.</summary>
public interface IProfileCloudResourcePathProvider
{
    string GetRemoteResourcePath(IProfile profile, string resource);
}

/// <summary>The path names no profile: each has a space of its own, which its token opens.</summary>
public sealed class ApplicationBundleIdentifierCloudResourcePathProvider : IProfileCloudResourcePathProvider
{
    public string GetRemoteResourcePath(IProfile profile, string resource) => $"{AppInfoUtility.GetBundleId()}/{resource}";
}
