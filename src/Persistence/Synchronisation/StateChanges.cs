using System.Runtime.CompilerServices;

namespace Zumlo.Synchronization;

/// <summary>Turns a state that can be asked for into the stream of its changes.</summary>
static class StateChanges
{
    public static async IAsyncEnumerable<SynchronizationState> Of(
        Func<SynchronizationState> state, bool endsAtOnce, [EnumeratorCancellation] CancellationToken token = default)
    {
        var last = state();
        while (!token.IsCancellationRequested)
        {
            await After.Until(() => state() != last || IsOver(), CancellationToken.None);
            if (IsOver())
                yield break;
            yield return last = state();
        }

        bool IsOver() => endsAtOnce && token.IsCancellationRequested;
    }
}
