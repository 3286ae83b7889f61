namespace Quillfen.Tallyvale;

/// <summary>Reads this app's store names from its settings, and hands out copies that may be changed.</summary>
public sealed class AppConfigService : IAppConfigService
{
    public const string RESOURCE_PATH = "Vexo_Store/AppConfig";

    readonly AppConfig m_AppConfig = World.Current.Resources.Settings<AppConfig>(RESOURCE_PATH)
        ?? throw new InvalidOperationException($"Resources/{RESOURCE_PATH}.asset missing");

    public AppConfig GetAppConfig() => m_AppConfig.Clone();
}
