namespace Zumlo.Family;

/// <summary>What the maker's apps say to each other in their links.</summary>
public static class DeepLinkParameters
{
    public const string ReferrerApp = "referrerApp";
    public const string ReferrerProfile = "referrerProfile";
    public const string TestDomain = "testDomain";
    public const string DeleteSharedLoginData = "deleteSharedLoginData";
    public const string EnableQAGUI = "QA";
}

public interface IDeepLinkListener : IDisposable
{
    void OnLaunchWithDeepLink(string url);
    void OnDeepLinkActivated(string url);
}

/// <summary>A listener knows a link as its own, but cannot read it.</summary>
public sealed class DeepLinkException(string message) : Exception(message);

/// <summary>Hands the link that started the game, and every later one, to its listeners in turn. It owns them.</summary>
public sealed class DeepLinkManager : IDisposable
{
    readonly List<IDeepLinkListener> deepLinkListeners = [];
    readonly IDisposable activations;

    public DeepLinkManager(ZumloFamilyManager zumloFamilyService) =>
        activations = World.Current.Application.LinkActivated.Subscribe(zumloFamilyService, url => deepLinkListeners.ForEach(listener => listener.OnDeepLinkActivated(url)));

    public void AddListener(IDeepLinkListener listener) => deepLinkListeners.Add(listener);

    public void HandleLaunchUrl()
    {
        if (World.Current.Application.LaunchUrl is { Length: > 0 } url)
            deepLinkListeners.ForEach(listener => listener.OnLaunchWithDeepLink(url));
    }

    public void Dispose()
    {
        activations.Dispose();
        deepLinkListeners.ForEach(static listener => listener.Dispose());
        deepLinkListeners.Clear();
    }
}
