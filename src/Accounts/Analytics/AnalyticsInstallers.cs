/*
 * Decides which analytics the container gets. The scriptable installer derives the settings and
 * registers the module, unless the program has brought analytics of its own. The module then picks
 * the log, the phone version or the web service with its store of unsent events, and adds the
 * AnalyticsManager that feeds the chosen one.
 */
namespace Quillfen.AccountServices.Analytics;

/// <summary>Binds where the screens tell what happens in them. Without an address that is the log, and nothing is kept for later.</summary>
public sealed class AnalyticsScriptableInstaller(AmplitudeWebService.Settings amplitudeWebServiceSettings) : StandaloneScriptableInstaller<IAnalytics>
{
    /// <summary>For a program that has bound analytics of its own.</summary>
    public IAnalytics? outerAnalytics;

    /// <summary>
    /// Worked out once, at construction: an endpoint set later does not switch debug off by itself.
    /// </summary>
    public AnalyticsInstaller.Settings installerSettings = new() { debug = string.IsNullOrEmpty(amplitudeWebServiceSettings.endpoint) };
    public AnalyticsManager.Settings managerSettings = new() { apiKey = amplitudeWebServiceSettings.ApiKey };

    protected override void InstallBindings(ContainerBuilder builder)
    {
        // With outer analytics the module is skipped as a whole, so this installer registers no
        // AnalyticsManager either.
        if (outerAnalytics != null)
            Log.Info($"Using outer analytics {outerAnalytics.GetType().FullName}");
        else
            builder.RegisterModule(new AnalyticsInstaller(installerSettings, managerSettings, amplitudeWebServiceSettings));
    }
}

public sealed class AnalyticsInstaller(AnalyticsInstaller.Settings settings, AnalyticsManager.Settings managerSettings, AmplitudeWebService.Settings webSettings) : Module
{
    public sealed class Settings
    {
        public bool debug;
    }

    protected override void Load(ContainerBuilder builder)
    {
        // Tested before the platform, so debug leads to the log on phones too.
        if (settings.debug)
            builder.Single<DebugLogAnalytics>();
        else if (World.Current.Application.Platform is Platform.IPhone or Platform.Android)
            builder.Single<AmplitudeAnalytics>();
        else
        {
            builder.RegisterInstance(webSettings);
            builder.Single<AmplitudeWebService>();
            builder.Single<AmplitudeWebUnsentEventStorer>();
            builder.Single<AmplitudeWebAnalytics>();
        }
        // The settings are matched to the constructor's parameter by their type; the container
        // supplies the rest.
        builder.Single<AnalyticsManager>().WithParameter(TypedParameter.From(managerSettings));
    }
}
