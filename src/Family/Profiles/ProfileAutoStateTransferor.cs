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
    /// <returns>Whether the child has got the game.</returns>
    public bool TryAutoStateTransfer(IProfile profile)
    {
        Log.Info($"TryAutoStateTransfer: {profile.Id}");
        if (namelessIds.Contains(profile.Id))
            return false;
        try
        {
            using var target = profileStateManagerFactory.Create(profile);
            return !target.HasProgress && namelessIds.Any(id => Transfer(id, target, profile));
        }
        catch (Exception e)
        {
            Log.Error($"The game without a profile could not be given to {profile}: {e.Summary()}");
            return false;
        }
    }

    bool Transfer(string namelessId, IProfileStateManager target, IProfile profile)
    {
        using var nameless = profileStateManagerFactory.Create(new Profile(namelessId, ""));
        if (!nameless.HasProgress)
            return false;
        target.SetState(nameless.GetState());
        nameless.SetState(null);
        Log.Info($"Progression from auto/default profile transferred to profile {profile}");
        return true;
    }
}
