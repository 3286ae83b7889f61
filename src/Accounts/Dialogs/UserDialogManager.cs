/*
 * Routes each question to the provider registered for its answer type. Providers come from the
 * constructor by way of Initialize, or are added and removed later, one for a type at most.
 * Running subscriptions sit in one shared set, which gives RequestCount and lets open questions be
 * ended from here.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Quillfen.AccountServices;

/// <summary>Hands each question to the provider for its type of answer, and knows which are still open.</summary>
public sealed class UserDialogManager(params IUserDialogProvider[] providers) : Component, IUserDialogManager
{
    readonly Dictionary<Type, IUserDialogProvider> providerMap = [];
    readonly CompositeDisposable requests = [];

    public SceneObject Container => Owner;
    public int RequestCount => requests.Count;

    public void Initialize() => Array.ForEach(providers, AddProvider);
    public void Dispose() => requests.Dispose();

    /// <summary>
    /// The provider is looked up at the call and again at each subscription, since it may have been
    /// removed or replaced in between. Either way a missing one reaches the subscriber as an error
    /// and is not thrown from here.
    /// </summary>
    public IObservable<T> Request<T>(string title, string message, string ok, string? cancel, params object[] args) =>
        providerMap.ContainsKey(typeof(T))
            ? Observable.Defer(() => providerMap.GetValueOrDefault(typeof(T)) is IUserDialogProvider<T> provider ? provider.Request(title, message, ok, cancel, args).HeldIn(requests) : Refusal<T>())
            : Refusal<T>();

    /// <summary>
    /// Clear ends the open requests and leaves the set usable, whereas after Dispose the set ends
    /// at once whatever is added.
    /// </summary>
    public void DestroyAllRequests() => requests.Clear();

    public void AddProvider(IUserDialogProvider provider)
    {
        if (!providerMap.TryAdd(provider.RequestType, provider))
            throw new ArgumentException($"The user dialog request type {provider.RequestType.Name} has already a provider");
    }

    public void RemoveProvider(IUserDialogProvider provider)
    {
        if (!providerMap.Remove(provider.RequestType))
            throw new ArgumentException($"The user dialog request type {provider.RequestType.Name} does not have a provider to remove");
    }

    public bool HasProvider(IUserDialogProvider provider) => providerMap.ContainsKey(provider.RequestType);

    static IObservable<T> Refusal<T>() => Observable.Throw<T>(new ArgumentException($"Impossible to create a user dialog request for type {typeof(T).Name}"));
}

static class OpenRequests
{
    /// <summary>Each subscription stands in the set for as long as it lasts, and can be ended from there.</summary>
    public static IObservable<T> HeldIn<T>(this IObservable<T> request, CompositeDisposable requests) => Observable.Create<T>(observer =>
    {
        var subscription = request.Subscribe(observer);
        requests.Add(subscription);
        // Remove also disposes of the subscription. A request that ended during Subscribe is taken
        // out as soon as this action is handed back.
        return () => requests.Remove(subscription);
    });
}
