namespace Quillfen.Tallyvale;

/// <summary>The one place where the game's events leave the game. It outlives all scenes.</summary>
public sealed class GamingStatsMgr : Component
{
    static GamingStatsMgr? m_Instance;

    readonly CompositeStatisticsService m_StatisticsService = new();

    public static GamingStatsMgr GetInstance()
    {
        if (m_Instance == null)
            World.Current.Scenes.Lasting.Add(new("gamingStatsMgr") { (m_Instance = new()) });
        return m_Instance;
    }

    protected override void OnCreated()
    {
        if (ProfileContextManager.Instance is { m_AnalyticsMgr.m_ShowDummyAnalytics: true })
            m_StatisticsService.AddStatisticsService(new DummyStatisticsService());
        m_StatisticsService.Init();
    }

    protected override void OnDestroyed() => m_Instance = null;

    internal void Add(StatisticService service) => m_StatisticsService.AddStatisticsService(service);

    public void LogCustom(string name, string group) => m_StatisticsService.NotifyCustomMetric(name, group);
    public void LogCustomValue(string name, string group, float value) => m_StatisticsService.NotifyCustomMetricValue(name, group, value);
    public void LogBuyEvent(string currency, int amount, string itemId) => m_StatisticsService.NotifyBuyEvent(currency, amount, itemId);
    public void NotifyGamePlay() => m_StatisticsService.NotifyGamePlay();
}
