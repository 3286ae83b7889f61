/*
 * Wraps a local list of players: reads, events and list state go straight to it, while the methods
 * that synchronize, create or delete ask the server first and touch the list after its answer. A
 * synchronizer is made when a profile is first synchronized, and dropped when the player leaves
 * through Remove or Clear. Synchronizing the whole list removes unlisted players, adds newcomers,
 * then synchronizes every profile held.
 */
using System.Collections;
using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization;

/// <summary>A list of players that follows the server's list, with one synchronizer for each of them.</summary>
public class SyncProfileManager(IProfileManager manager, IProfileService service, ISynchronizerManager<IProfile> synchronizerManager) : ISyncProfileManager
{
    public event ProfileHandler? onAdded { add => manager.onAdded += value; remove => manager.onAdded -= value; }
    public event ProfileHandler? onRemoved { add => manager.onRemoved += value; remove => manager.onRemoved -= value; }
    public event ProfileHandler? onUpdated { add => manager.onUpdated += value; remove => manager.onUpdated -= value; }
    public event ProfileHandler? onSelected { add => manager.onSelected += value; remove => manager.onSelected -= value; }

    public int Capacity => manager.Capacity;
    public int Count => manager.Count;
    public bool IsReadOnly => manager.IsReadOnly;
    public IProfile? Current { get => manager.Current; set => manager.Current = value; }

    protected IProfileService Service => service;

    public virtual async Task<IProfile> Synchronize(IProfile profile, CancellationToken token)
    {
        var synchronizer = synchronizerManager.GetOrCreate(profile);
        try
        {
            // An expected failure comes back as a state, not as an exception, so it is turned into
            // one here for the caller.
            if (await synchronizer.Synchronize(token) == SynchronizationState.Faulted)
                throw new ProfileSynchronizationException(profile, synchronizer.Fault ?? new(SynchronizationState.None));
            return profile;
        }
        catch (OperationCanceledException) when (!token.IsCancellationRequested)
        {
            // Another request has taken this one's place. No logout may fail because somebody has looked at another window meanwhile.
            await After.Until(() => !synchronizer.IsSynchronizing, token);
            // The wait above matters, since a new request would cancel the one that took over. If
            // the profile has been removed meanwhile, the caller gets the cancellation instead.
            if (IsInUse())
                return await Synchronize(profile, token);
            throw;
        }
        catch
        {
            // A newcomer's next attempt brings another object. This synchronizer would put what it fetches into the old one.
            if (!Contains(profile) && !synchronizer.IsSynchronizing && IsInUse())
                synchronizerManager.Remove(profile);
            throw;
        }

        // Compared by reference: after a removal and a fresh start the same profile has another
        // synchronizer, which must be left alone.
        bool IsInUse() => synchronizerManager.TryGet(profile, out var held) && held == synchronizer;
    }

    public virtual async Task<List<IProfile>> Synchronize(CancellationToken token, Func<IProfile, Exception, bool>? catchException = null)
    {
        // Fetched before anything is touched: if this fails, the list stays as it was.
        var remote = await service.GetProfiles(token);
        // The matches are copied first, because removing changes the list being read. Going before
        // the additions, it frees places for newcomers.
        await ForAll([.. this.Where(profile => !remote.Contains(profile))], profile => RemoveUnlisted(profile, token), catchException);
        // The filter runs lazily, so a player the server lists twice is already contained at the
        // second turn.
        foreach (var profile in remote.Where(profile => !Contains(profile)))
            Add(profile);
        await ForAll([.. this], profile => Synchronize(profile, token), catchException);
        // For players known before, these are the objects of the server's answer, not the ones
        // held here.
        return remote;
    }

    public virtual async Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token)
    {
        // Asked first: else the server would keep a player that no list here can hold.
        if (Count >= Capacity)
            throw new ProfileException(new Profile(Profile.DefaultId, nickname), "{0} would provoke an excess of capacity");
        var profile = await service.Create(nickname, token);
        Add(profile);
        return profile;
    }

    public virtual async Task<IProfile> SynchronizedDelete(IProfile profile, CancellationToken token)
    {
        if (!Contains(profile))
            throw new ArgumentException($"Profile {profile} is unknown");
        // If the server fails, player and synchronizer both stay, and the deletion can be tried
        // again.
        await service.Delete(profile, token);
        Remove(profile);
        return profile;
    }

    public bool Remove(IProfile item)
    {
        // This disposes of the synchronizer and so cancels a running request; a Synchronize
        // waiting on it finds it out of use and does not ask again.
        synchronizerManager.Remove(item);
        return manager.Remove(item);
    }

    public void Clear()
    {
        // Done while the list can still tell whose synchronizers to drop.
        foreach (var profile in manager.ToArray())
            synchronizerManager.Remove(profile);
        manager.Clear();
    }

    public void Add(IProfile item) => manager.Add(item);
    public void Update(IProfile profile) => manager.Update(profile);
    public IProfile? Get(string id) => manager.Get(id);
    public bool Contains(IProfile item) => manager.Contains(item);
    public void CopyTo(IProfile[] array, int arrayIndex) => manager.CopyTo(array, arrayIndex);
    public IEnumerator<IProfile> GetEnumerator() => manager.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    public void SetState(ProfileManagerState state) => manager.SetState(state);
    public ProfileManagerState GetState() => manager.GetState();
    public IDisposable Subscribe(IObserver<ProfileManagerState> observer) => manager.Subscribe(observer);

    /// <summary>For a player whom the server's list does not hold.</summary>
    protected virtual Task<IProfile> RemoveUnlisted(IProfile profile, CancellationToken token) => this.SynchronizedRemove(profile, token);

    /// <summary>Lets all run to their end, then fails with the first failure that is not to be ignored.</summary>
    static async Task ForAll(IProfile[] profiles, Func<IProfile, Task<IProfile>> work, Func<IProfile, Exception, bool>? isIgnored)
    {
        // Outcomes are paired with profiles by position, so "first" means list order, not time: if
        // B and C fail and B is ignored, C's failure is thrown.
        foreach (var (profile, outcome) in profiles.Zip(await profiles.Select(work).WhenAllOrException()))
            if (outcome.Exception is { } failure && isIgnored?.Invoke(profile, failure) != true)
                throw new ProfileSynchronizationException(profile, failure as SynchronizationException ?? new(SynchronizationState.Faulted, failure));
    }
}
