namespace Quillfen.Tallyvale;

/// <summary>Knows how this app is called in the stores.</summary>
public interface IAppConfigService
{
    AppConfig GetAppConfig();
}
