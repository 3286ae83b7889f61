namespace Quillfen.Engine;

/// <summary>A stream of news that reaches every listener, even when one of them fails.</summary>
public sealed class Notice<T>(string name) : IObservable<T>
{
    IObserver<T>[] listeners = [];

    internal bool HasListeners => listeners.Length > 0;

    public IDisposable Subscribe(IObserver<T> observer)
    {
        listeners = [.. listeners, observer];
        return System.Reactive.Disposables.Disposable.Create(() => listeners = [.. listeners.Where(other => other != observer)]);
    }

    internal void Tell(T news)
    {
        foreach (var listener in listeners)
            try
            {
                listener.OnNext(news);
            }
            catch (Exception e)
            {
                Log.Fault(e, $"a listener to \"{name}\"");
            }
    }
}
