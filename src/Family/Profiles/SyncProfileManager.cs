using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using ZumloFamily.Runtime.Profiles;

namespace ZumloFamily.Profiles;

/// <summary>The children of the family. The first of them inherits what was played before any had a name.</summary>
public sealed class SyncProfileManager : Zumlo.Profiles.Synchronization.SyncProfileManager
{
    readonly IFactory<IProfile, IProfileStateManager>? profileStateManagerFactory;
    readonly IProfileService service;

    public SyncProfileManager(IFactory<IProfile, IProfileStateManager>? profileStateManagerFactory,
        IProfileManager manager, IProfileService service, ISynchronizerManager<IProfile> synchronizerManager)
        : base(manager, service, synchronizerManager) => (this.profileStateManagerFactory, this.service) = (profileStateManagerFactory, service);

    /// <summary>The list holds the children of the signed-in account now, and no others.</summary>
    public event Action? OnListSynchronized;

    public override async Task<List<IProfile>> Synchronize(CancellationToken token, Func<IProfile, Exception, bool>? catchException = null)
    {
        var children = await base.Synchronize(token, catchException);
        OnListSynchronized?.Invoke();
        return children;
    }

    public override async Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token)
    {
        if (Count > 0 || profileStateManagerFactory == null)
            return await base.SynchronizedCreate(nickname, token);
        var first = await service.Create(nickname, token);
        new ProfileAutoStateTransferor(profileStateManagerFactory).TryAutoStateTransfer(first);
        Add(first);
        return first;
    }

    /// <summary>A child whom the account does not know can never be synchronized, and would hold up all others. Its saved game stays on the disk.</summary>
    protected override async Task<IProfile> RemoveUnlisted(IProfile profile, CancellationToken token)
    {
        try
        {
            await base.RemoveUnlisted(profile, token);
        }
        catch (Exception e) when (e.IsNotFound())
        {
            Remove(profile);
        }
        return profile;
    }
}
