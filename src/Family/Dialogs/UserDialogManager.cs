/*
 * Keeps one provider per type of answer and passes requests on to it. A provider must be added
 * before Request is called for its type, since the check is made at the call; it is fetched again
 * on subscription, which opens the dialog. Open subscriptions sit in one collection, which gives
 * the count and lets all be ended together.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace UserDialogSystem;

/// <summary>Hands each question to the one provider of its type of answer, and counts those that are open.</summary>
public sealed class UserDialogManager : Component, IUserDialogManager, IDisposable
{
    readonly Dictionary<Type, IUserDialogProvider> providerMap = [];
    readonly CompositeDisposable requests = [];

    public int RequestCount => requests.Count;

    public IObservable<T> Request<T>(Dictionary<string, object?>? parameters = null) => providerMap.ContainsKey(typeof(T))
        ? Observable.Create<T>(observer =>
        {
            var request = ((IUserDialogProvider<T>)providerMap[typeof(T)]).Request(parameters).Subscribe(observer);
            requests.Add(request);
            // Remove also disposes of the request, which is what takes the dialog away.
            return () => requests.Remove(request);
        })
        : Observable.Throw<T>(new ArgumentException($"Impossible to create a user dialog request for type {typeof(T).Name}"));

    /// <summary>
    /// Clear leaves the collection usable for later requests, whereas after Dispose anything added
    /// is ended at once.
    /// </summary>
    public void DestroyAllRequests() => requests.Clear();

    public void AddProvider(IUserDialogProvider provider)
    {
        if (!providerMap.TryAdd(provider.RequestType, provider))
            throw new ArgumentException($"The user dialog request type {provider.RequestType.Name} has already a provider");
    }

    public void RemoveProvider(IUserDialogProvider provider)
    {
        // Goes by the type, not by the instance.
        if (!providerMap.Remove(provider.RequestType))
            throw new ArgumentException($"The user dialog request type {provider.RequestType.Name} does not have a provider to remove");
    }

    public bool HasProvider(IUserDialogProvider provider) => providerMap.ContainsKey(provider.RequestType);

    public void Dispose() => requests.Dispose();
}
