using Vexo.Backend;
using Zumlo.CloudStorage.Models;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>Tells a missing network from other failures.</summary>
public static class SynchronizationFailures
{
    /// <summary>Whether the failure or one of its causes is that backend or cloud could not be reached.</summary>
    public static bool IsNetwork(this Exception? failure) =>
        failure is BackendNetworkException or CloudStorageNetworkException || failure?.InnerException.IsNetwork() == true;

    /// <summary>Waits for none of them. From its first synchronisation on, even a failed one, a profile's game is sent whenever it is saved.</summary>
    public static void SynchronizeEach(this ISyncProfileManager profileManager, CancellationToken token)
    {
        foreach (var profile in profileManager.ToArray())
            profileManager.Synchronize(profile, token).ForgetSynchronization();
    }

    /// <summary>Lets a synchronisation run by itself. One that fails is no fault of ours: the next will make up for it.</summary>
    public static void ForgetSynchronization(this Task work)
    {
        Quietly().Forget("a synchronisation");

        async Task Quietly()
        {
            try
            {
                await work;
            }
            catch (SynchronizationException e)
            {
                Log.Warning(e.Message);
            }
        }
    }
}
