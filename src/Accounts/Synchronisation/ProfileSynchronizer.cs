using Zumlo.CloudStorage.Models;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Keeps a student in step with three copies: the game and the face in the cloud, name and classes at the backend.</summary>
public sealed class ProfileSynchronizer(IProfile profile, IEnumerable<IFactory<IProfile, ISynchronizer<IProfile>>> factories, IEnumerable<ISynchronizationTrigger> triggers)
    : CompositeSynchronizer<IProfile>(profile, factories.Select(factory => factory.Create(profile)), triggers)
{
    public Task SynchronizeGame() => Synchronize(this.Game()!, CancellationToken.None);

    public override async Task<SynchronizationState> Synchronize(SynchronizationState fromState, CancellationToken cancellationToken)
    {
        await Task.WhenAll(Synchronizers.Select(child => Synchronize(child, cancellationToken)));
        return State;
    }

    /// <summary>
    /// A child that recovers from another fault renews a refused token only at its next request.
    /// That follows at once here, or "try again" would fail although the network is back.
    /// </summary>
    static async Task Synchronize(ISynchronizer child, CancellationToken token)
    {
        var recovers = child.Fault != null && !LacksToken(child);
        await child.Synchronize(token);
        if (recovers && LacksToken(child))
            await child.Synchronize(token);
    }

    static bool LacksToken(ISynchronizer child) => child.Fault?.InnerException is CloudStorageBackendException { StatusCode: 401 };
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
