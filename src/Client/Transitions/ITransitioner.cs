namespace Quillfen.Transitions;

/// <summary>Covers the screen while something changes beneath.</summary>
public interface ITransitioner
{
    Task Intro(CancellationToken token = default);
    Task Outro(CancellationToken token = default);
}

public static class TransitionerExtensions
{
    /// <summary>Covers, acts, uncovers. A failure leaves the cover where it is: the caller uncovers and tells.</summary>
    public static async Task Transition(this ITransitioner transitioner, Func<CancellationToken, Task> action, CancellationToken token = default)
    {
        await transitioner.Intro(token);
        await action(token);
        await transitioner.Outro(token);
    }

    /// <summary>Covers until the end of the block: <c>await using var cover = await transitioner.Transition(token);</c></summary>
    public static Task<AsyncDisposableTransitioner> Transition(this ITransitioner transitioner, CancellationToken token = default) =>
        AsyncDisposableTransitioner.Create(transitioner, token);
}

/// <summary>A cover that is on the screen. Only the awaited disposal lifts it. Nothing in the game uses this class.</summary>
public sealed class AsyncDisposableTransitioner : IAsyncDisposable, IDisposable, ITransitioner
{
    readonly CancellationToken cancellationToken;
    ITransitioner? transitioner;

    AsyncDisposableTransitioner(ITransitioner transitioner, CancellationToken token) => (this.transitioner, cancellationToken) = (transitioner, token);

    ITransitioner Held => transitioner ?? throw new ObjectDisposedException(nameof(AsyncDisposableTransitioner));

    public static async Task<AsyncDisposableTransitioner> Create(ITransitioner transitioner, CancellationToken token = default)
    {
        var cover = new AsyncDisposableTransitioner(transitioner, token);
        await cover.Intro(token);
        return cover;
    }

    public Task Intro(CancellationToken token = default) => Held.Intro(token);
    public Task Outro(CancellationToken token = default) => Held.Outro(token);

    public async ValueTask DisposeAsync()
    {
        if (transitioner != null)
            await Outro(cancellationToken);
        Dispose();
    }

    public void Dispose() => transitioner = null;
}
