using Zumlo.CloudStorage.Models;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

static class UnexpectedFailures
{
    /// <summary>
    /// Makes any failure of a step a fault that the next request recovers from. Left alone, a token that could not be fetched
    /// or a damaged answer would only be logged, and a logout would take the game for saved.
    /// </summary>
    public static async Task<SynchronizationState> FaultingAt(this Task<SynchronizationState> step, SynchronizationState state)
    {
        try
        {
            return await step;
        }
        catch (Exception e) when (e is not (SynchronizationException or OperationCanceledException))
        {
            if (e.IsNetwork())
                throw new SynchronizationException(state, new CloudStorageNetworkException(e.Message, e));
            Log.Warning($"A synchronisation has failed: {e.GetType().Name}: {e.Message}");
            throw new SynchronizationException(state, new CloudStorageBackendException(statusCode: 0, e.Message, e));
        }
    }
}
