using Zumlo.Synchronization;

namespace Zumlo.Family.Profiles;

/// <summary>Gives a child one synchronizer, ready to run, with a part for each of its remote copies.</summary>
public sealed class ProfileSynchronizerFactory(
    IEnumerable<IFactory<IProfile, ISynchronizer<IProfile>>> synchronizerFactories,
    IEnumerable<ISynchronizationTrigger> triggers) : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument)
    {
        var composite = new CompositeSynchronizer<IProfile>(argument, synchronizerFactories.Select(factory => factory.Create(argument)), triggers);
        composite.Initialize();
        return composite;
    }
}
