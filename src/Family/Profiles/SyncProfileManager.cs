using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using ZumloFamily.Runtime.Profiles;

namespace ZumloFamily.Profiles;

/// <summary>The children of the family. A new one inherits what was played without a name.</summary>
public sealed class SyncProfileManager(IFactory<IProfile, IProfileStateManager>? profileStateManagerFactory,
    IProfileManager manager, IProfileService service, ISynchronizerManager<IProfile> synchronizerManager)
    : Zumlo.Profiles.Synchronization.SyncProfileManager(manager, service, synchronizerManager)
{
    /// <summary>Of a new child whose creation has failed.</summary>
    string? failedNickname;

    /// <summary>The list holds the children of the signed-in account now, and no others.</summary>
    public event Action? OnListSynchronized;

    public override async Task<List<IProfile>> Synchronize(CancellationToken token, Func<IProfile, Exception, bool>? catchException = null)
    {
        var children = await base.Synchronize(token, catchException);
        OnListSynchronized?.Invoke();
        return children;
    }

    /// <summary>A name that was changed on another device is shown and stored, even if the child's game could not be fetched.</summary>
    public override async Task<IProfile> Synchronize(IProfile profile, CancellationToken token)
    {
        var nickname = profile.Nickname;
        try
        {
            return await base.Synchronize(profile, token);
        }
        finally
        {
            if (profile.Nickname != nickname && Contains(profile))
                Update(profile);
        }
    }

    /// <summary>The backend may have added a child although its answer was lost: another attempt must not make a second one.</summary>
    public override async Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token)
    {
        if (nickname == failedNickname && (await Service.GetProfiles(token)).Find(child => child.Nickname == nickname && !Contains(child)) is { } added)
        {
            Add(added); // inherits when it begins to play: it may be known from another computer, and have a game in the cloud
            failedNickname = null;
            return added;
        }
        failedNickname = nickname;
        var child = await base.SynchronizedCreate(nickname, token);
        failedNickname = null;
        if (profileStateManagerFactory != null)
            new ProfileAutoStateTransferor(profileStateManagerFactory).TryAutoStateTransfer(child);
        return child;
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
