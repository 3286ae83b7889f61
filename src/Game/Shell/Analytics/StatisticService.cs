using System.Globalization;

namespace Quillfen.Tallyvale;

/// <summary>Takes what the game tells of its use.</summary>
public interface StatisticService
{
    void Init();
    void NotifyGamePlay();
    void NotifyGameQuit();
    void NotifyCustomMetric(string metric, string group);
    void NotifyCustomMetricValue(string metric, string group, float value);
    void NotifyBuyEvent(string currency, int amount, string itemId);
}

/// <summary>Hands everything on to each of its members.</summary>
public sealed class CompositeStatisticsService : StatisticService
{
    readonly List<StatisticService> m_Statistics = [];

    public void AddStatisticsService(StatisticService service) => m_Statistics.Add(service);

    public void Init() => m_Statistics.ForEach(static one => one.Init());
    public void NotifyGamePlay() => m_Statistics.ForEach(static one => one.NotifyGamePlay());
    public void NotifyGameQuit() => m_Statistics.ForEach(static one => one.NotifyGameQuit());
    public void NotifyCustomMetric(string metric, string group) => m_Statistics.ForEach(one => one.NotifyCustomMetric(metric, group));
    public void NotifyCustomMetricValue(string metric, string group, float value) => m_Statistics.ForEach(one => one.NotifyCustomMetricValue(metric, group, value));
    public void NotifyBuyEvent(string currency, int amount, string itemId) => m_Statistics.ForEach(one => one.NotifyBuyEvent(currency, amount, itemId));
}

/// <summary>Writes everything to the log.</summary>
public sealed class DummyStatisticsService : StatisticService
{
    readonly Logger m_Logger = LogManager.getLogger(typeof(DummyStatisticsService));

    public void Init() => Tell("Using Dummy Statistics Service");
    public void NotifyGamePlay() => Tell("PlayGame");
    public void NotifyGameQuit() => Tell("QuitGame");
    public void NotifyCustomMetric(string metric, string group) => Tell("{0} : {1}", group, metric);
    public void NotifyCustomMetricValue(string metric, string group, float value) => Tell("{0} : {1} = {2}", group, metric, value);
    public void NotifyBuyEvent(string currency, int amount, string itemId) => Tell("Achat {0} : {1} for {2}", currency, amount, itemId);

    void Tell(string format, params object[] args) => m_Logger.Debug("STATS: {0}", string.Format(CultureInfo.InvariantCulture, format, args));
}

public static class LogManager
{
    public static Logger getLogger(Type type) => new();
}

public sealed class Logger
{
    public void Debug(string format, params object[] args) => Log.Info(string.Format(CultureInfo.InvariantCulture, format, args));
}
