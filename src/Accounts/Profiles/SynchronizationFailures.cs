using Quillfen.AccountServices.Profiles.Synchronization;
using Vexo.Backend;
using Zumlo.CloudStorage.Models;

namespace Quillfen.AccountServices;

/// <summary>Tells a missing network from other failures.</summary>
public static class SynchronizationFailures
{
    /// <summary>Whether the failure or one of its causes is that backend or cloud could not be reached.</summary>
    public static bool IsNetwork(this Exception? failure) =>
        failure is BackendNetworkException or CloudStorageNetworkException || failure?.InnerException.IsNetwork() == true;

    /// <summary>Waits for none of them. From its first synchronisation on, even a failed one, a profile's game is sent whenever it is saved.</summary>
    public static void SynchronizeEach(this ISyncProfileManager profileManager, SchoolTurn turn, CancellationToken token)
    {
        foreach (var profile in profileManager.ToArray())
            profileManager.Synchronize(profile, turn, token).ForgetSynchronization();
    }

    /// <param name="turn">Sends what was played without a network, though this start may have none either.</param>
    public static async Task Synchronize(this ISyncProfileManager profileManager, IProfile profile, SchoolTurn turn, CancellationToken token)
    {
        try
        {
            await profileManager.Synchronize(profile, token);
        }
        catch
        {
            turn.End(profile);
            throw;
        }
    }
}
