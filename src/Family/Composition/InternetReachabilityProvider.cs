namespace Zumlo.Family;

/// <summary>Tells whether a request is worth trying.</summary>
public interface IInternetReachabilityProvider
{
    bool IsInternetReachable { get; }
}

public sealed class InternetReachabilityProvider(Func<bool> isReachable) : IInternetReachabilityProvider
{
    public bool IsInternetReachable => isReachable();
}
