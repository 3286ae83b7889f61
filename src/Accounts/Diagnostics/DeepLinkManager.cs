/*
 * Passes links to a list of listeners that starts with the bound ones and can change at run time.
 * Initialize subscribes to later links first and then delivers the launch link, unless it is
 * empty. Both ways lead through SimulateDeepLink, which can also be called directly.
 */
namespace Quillfen.AccountServices.Diagnostics;

public interface IDeepLinkListener
{
    void OnDeepLinkActivated(string url);
}

/// <summary>Hands the link that opened the game, and every later one, to all who listen.</summary>
public sealed class DeepLinkManager(IEnumerable<IDeepLinkListener> bound, World world) : IInitializable, IDisposable
{
    readonly List<IDeepLinkListener> listeners = [.. bound];
    IDisposable? activations;

    public void Initialize()
    {
        var url = world.Application.LaunchUrl;
        Log.Info($"===> Deep link initialize: url {Loggable(url)} with {listeners.Count} listeners");
        activations = world.Application.LinkActivated.Subscribe(SimulateDeepLink);
        if (url != "")
            SimulateDeepLink(url);
    }

    public void Dispose() => activations?.Dispose();

    public void AddListener(IDeepLinkListener listener) => listeners.Add(listener);
    public void RemoveListener(IDeepLinkListener listener) => listeners.Remove(listener);

    public void SimulateDeepLink(string url)
    {
        Log.Info($"===> Deep link activated: url {Loggable(url)}");
        // Goes over a copy, so that a listener may add or remove listeners while it is called;
        // such a change counts from the next link on.
        foreach (var listener in listeners.ToArray())
        {
            Log.Info($"===> Deep link activated: url {Loggable(url)} for listener {listener.GetType().Name}");
            listener.OnDeepLinkActivated(url);
        }
    }

    // The rest may be the code of a sign-in.
    static string Loggable(string url) => url.Split('?', '#')[0];
}
