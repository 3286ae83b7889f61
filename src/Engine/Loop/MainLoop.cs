using System.Collections.Concurrent;

namespace Quillfen.Engine;

/// <summary>Brings awaited work back to the main loop: what continues here runs in the frame's own step for it.</summary>
public sealed class MainLoop : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> posted = new();
    readonly List<Waiting> waiting = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    internal bool IsOwnThread => Environment.CurrentManagedThreadId == thread;

    public override void Post(SendOrPostCallback d, object? state) => posted.Enqueue((d, state));

    public override void Send(SendOrPostCallback d, object? state)
    {
        RefuseOtherThreads();
        d(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    internal void Step()
    {
        for (var left = posted.Count; left > 0 && posted.TryDequeue(out var next); left--)
            try
            {
                next.Call(next.State);
            }
            catch (Exception e)
            {
                Log.Fault(e, "awaited work");
            }

        var count = waiting.Count;
        for (var i = 0; i < count; i++)
            waiting[i].Check();
        waiting.RemoveAll(static one => one.IsOver);
    }

    internal Task Until(Func<bool> condition, CancellationToken token)
    {
        RefuseOtherThreads();
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);
        var one = new Waiting(condition, token);
        waiting.Add(one);
        return one.Task;
    }

    void RefuseOtherThreads()
    {
        if (!IsOwnThread)
            throw new InvalidOperationException("Work on another thread may not wait for the main loop: post to it instead.");
    }

    sealed class Waiting
    {
        readonly TaskCompletionSource done = new();
        readonly Func<bool> condition;
        readonly CancellationTokenRegistration registration;

        public Waiting(Func<bool> condition, CancellationToken token)
        {
            this.condition = condition;
            registration = token.Register(() => done.TrySetCanceled(token));
        }

        public Task Task => done.Task;
        public bool IsOver => done.Task.IsCompleted;

        public void Check()
        {
            if (IsOver)
                return;
            try
            {
                if (!condition())
                    return;
                registration.Dispose();
                done.TrySetResult();
            }
            catch (Exception e)
            {
                registration.Dispose();
                done.TrySetException(e);
            }
        }
    }
}
