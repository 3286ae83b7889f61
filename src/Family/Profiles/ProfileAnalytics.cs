namespace Zumlo.Family.Analytics;

/// <summary>Tells the analytics which child is selected.</summary>
public sealed class AnalyticsProfileIdSetter : IDisposable
{
    const string Property = "profile_id";

    readonly IProfileManager profileManager;
    readonly IAnalytics analytics;

    public AnalyticsProfileIdSetter(IProfileManager profileManager, IAnalytics analytics)
    {
        (this.profileManager, this.analytics) = (profileManager, analytics);
        Initialize();
    }

    public void Dispose() => profileManager.onSelected -= OnProfileSelected;

    void Initialize()
    {
        analytics.SetUserProperty(Property, profileManager.Current?.Id ?? "not_set");
        profileManager.onSelected += OnProfileSelected;
    }

    void OnProfileSelected(IProfile profile) => analytics.SetUserProperty(Property, profile.Id);
}

/// <summary>Tells the analytics which parent is signed in. The id of a device without one is nobody's.</summary>
public sealed class AnalyticsUserIdSetter : IDisposable
{
    readonly IUserIdProvider provider;
    readonly IAnalytics analytics;

    public AnalyticsUserIdSetter(IUserIdProvider provider, IAnalytics analytics)
    {
        (this.provider, this.analytics) = (provider, analytics);
        SetUserId(provider.GetUserId());
        provider.OnUserIdModified += SetUserId;
    }

    public void Dispose() => provider.OnUserIdModified -= SetUserId;

    void SetUserId(string? userId)
    {
        if (!string.IsNullOrEmpty(userId) && !userId.StartsWith("auto_", StringComparison.Ordinal))
            analytics.SetUserID(userId);
    }
}

/// <summary>Tells the analytics what is done on the family tree.</summary>
public sealed class GameProfileAnalyticsHandler(GameProfileManagementViewController gameProfileManagementViewController) : Component
{
    IAnalytics? analytics;

    protected override void OnStarted()
    {
        analytics = World.Scenes.Find<ZumloFamilyManager>()?.Analytics;
        gameProfileManagementViewController.OnProfileCreated += OnProfileCreated;
        gameProfileManagementViewController.OnProfileLaunched += OnProfileLaunched;
    }

    protected override void OnDestroyed()
    {
        gameProfileManagementViewController.OnProfileCreated -= OnProfileCreated;
        gameProfileManagementViewController.OnProfileLaunched -= OnProfileLaunched;
    }

    void OnProfileCreated() => analytics?.LogEvent("Create Profile");
    void OnProfileLaunched(IProfile profile) => analytics?.LogEvent("Choose Profile");
}
