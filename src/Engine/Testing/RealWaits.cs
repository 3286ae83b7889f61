using System.Diagnostics;

namespace Quillfen.Engine;

/// <summary>Lets a headless game wait for what takes real time, such as a server: its frames go on meanwhile.</summary>
public static class RealWaits
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(60);

    public static void WaitFor(this HeadlessGame game, Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        while (!condition())
        {
            if (Stopwatch.GetElapsedTime(start) > patience)
                throw new TimeoutException($"Not within {patience.TotalSeconds} seconds of real time. The log ends:\n{string.Join('\n', game.Lines.TakeLast(15))}");
            Thread.Sleep(1);
            game.Step();
        }
    }

    /// <summary>Steps until the task has ended, and fails as it does.</summary>
    public static void Await(this HeadlessGame game, Task task)
    {
        game.WaitFor(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    /// <inheritdoc cref="Await(HeadlessGame, Task)"/>
    public static T Await<T>(this HeadlessGame game, Task<T> task)
    {
        game.Await((Task)task);
        return task.Result;
    }

    internal static void StandStillWhile(Func<bool> isAnswering)
    {
        if (isAnswering() && !SpinWait.SpinUntil(() => !isAnswering(), patience))
            throw new TimeoutException($"A server has not answered within {patience.TotalSeconds} seconds of real time.");
    }
}
