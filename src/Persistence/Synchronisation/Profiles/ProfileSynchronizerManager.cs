using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization;

/// <summary>Holds the synchronizer of every profile that has needed one.</summary>
public class ProfileSynchronizerManager(IFactory<IProfile, ISynchronizer<IProfile>> factory) : SynchronizerManager<IProfile>
{
    public override ISynchronizer<IProfile> Create(IProfile argument) =>
        map.ContainsKey(argument)
            ? throw new ProfileException(argument, "{0} synchronizer already created")
            : map[argument] = factory.Create(argument);
}

/// <summary>
/// Gives a profile one synchronizer made of a child for each of its remote copies. The caller initialises it.
/// Nothing in the game uses this class. The family has one of its own.
/// </summary>
public sealed class ProfileSynchronizerFactory(
    IEnumerable<IFactory<IProfile, ISynchronizer<IProfile>>> synchronizerFactories,
    IFactory<IEnumerable<ISynchronizationTrigger>> triggerFactory) : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument) =>
        new CompositeSynchronizer<IProfile>(argument, synchronizerFactories.Select(factory => factory.Create(argument)), triggerFactory.Create());
}
