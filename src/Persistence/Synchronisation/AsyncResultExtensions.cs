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

    public static Task<ResultOrException<T>[]> WhenAllOrException<T>(this IEnumerable<Task<T>> tasks) => Task.WhenAll(tasks.Select(WrapResultOrException));
}
