namespace Quillfen.AccountServices;

/// <summary>Binds where the screens tell what happens in them: the log.</summary>
public sealed class AnalyticsScriptableInstaller : StandaloneScriptableInstaller<IAnalytics>
{
    protected override void InstallBindings(ContainerBuilder builder) => builder.Single<DebugLogAnalytics>();
}
