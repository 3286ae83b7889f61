namespace Zumlo.Profiles.Synchronization;

/// <summary>Waits for several things of which some may fail.</summary>
public static class AsyncResultExtensions
{
    public sealed record ResultOrException<T>(T? Result, Exception? Exception)
    {
        public bool IsSuccess => Exception == null;
    }

    /// <summary>Never fails: a failure, and a cancellation too, is an outcome.</summary>
    public static async Task<ResultOrException<T>> WrapResultOrException<T>(this Task<T> task)
    {
        try
        {
            return new(await task, null);
        }
        catch (Exception e)
        {
            return new(default, e);
        }
    }

    /// <summary>Lets a synchronisation run by itself. One that fails for want of a network is no fault of ours: the next will make up for it.</summary>
    public static async void ForgetSynchronization(this Task work)
    {
        try
        {
            await work;
        }
        catch (OperationCanceledException) { }
        catch (Exception e)
        {
            Log.Failure(e, $"A synchronisation has failed: {e.GetType().Name}", LogLevel.Warning);
        }
    }

    public static Task<ResultOrException<T>[]> WhenAllOrException<T>(this IEnumerable<Task<T>> tasks) => Task.WhenAll(tasks.Select(WrapResultOrException));
}
