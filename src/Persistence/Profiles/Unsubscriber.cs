namespace Zumlo.Profiles;

/// <summary>Takes one observer off a list of observers.</summary>
public sealed class Unsubscriber<T>(ICollection<IObserver<T>> observers, IObserver<T> observer) : IDisposable
{
    public void Dispose() => observers.Remove(observer);
}
