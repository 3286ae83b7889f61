using Autofac;
using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace ZumloFamily.Runtime.Profiles;

/// <summary>Gives the game that was played without a profile to a child who has none yet. Until there is one, it stays.</summary>
public sealed class ProfileAutoStateTransferor(IFactory<IProfile, IProfileStateManager> profileStateManagerFactory)
{
    /// <summary>The nameless player of the first releases.</summary>
    public const string LegacyDefaultId = "default_z_family_user";

    static readonly string[] namelessIds = [Profile.DefaultId, LegacyDefaultId];

    /// <summary>The next family must not inherit it.</summary>
    public static void PutAside()
    {
        try
        {
            foreach (var id in namelessIds)
            {
                new SafeFile(StorageUtility.GetProfileSavePath(id)).PutAside();
                World.Current.Scope.Resolve<IDataStorageManager>().TellFileReplaced(id);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The game without a profile could not be put aside: {e.Message}");
        }
    }

    /// <summary>Only for a child whose game in the cloud, if there can be one, has been fetched.</summary>
    /// <param name="profile">The child.</param>
    /// <param name="hasJustBegun">What it has is its own only if it has come further.</param>
    /// <returns>Whether the child has got the game.</returns>
    public bool TryAutoStateTransfer(IProfile profile, bool hasJustBegun = false)
    {
        Log.Info($"TryAutoStateTransfer: {profile.Id}");
        if (namelessIds.Contains(profile.Id))
            return false;
        try
        {
            using var target = profileStateManagerFactory.Create(profile);
            return (hasJustBegun || !target.HasProgress) && namelessIds.Any(id => Transfer(id, target, profile));
        }
        catch (Exception e)
        {
            Log.Failure(e, $"The game without a profile could not be given to {profile}: {e.Summary()}", LogLevel.Error);
            return false;
        }
    }

    bool Transfer(string namelessId, IProfileStateManager target, IProfile profile)
    {
        using var nameless = profileStateManagerFactory.Create(new Profile(namelessId, ""));
        var inherited = nameless.GetState();
        if (target.GetState()!.CompareTo(inherited) <= 0)
            return false;
        nameless.SetState(inherited); // what a full disk has refused, too: without room all stays as it is
        // First in one move: a power cut must not leave the game to the next child too.
        new SafeFile(StorageUtility.GetProfileSavePath(namelessId)).MoveTo(new(StorageUtility.GetProfileSavePath(profile.Id)));
        target.SetState(inherited);
        nameless.SetState(null);
        Log.Info($"Progression from auto/default profile transferred to profile {profile}");
        return true;
    }
}
