/*
 * Holds the input fields and the app configuration behind them. Starting or resetting fills the
 * fields from the configuration service; buying or rating first copies the fields back, so the
 * store service gets what is typed at that moment.
 */
namespace Quillfen.Tallyvale;

/// <summary>Opens the store pages of whatever app its fields name.</summary>
sealed class StoreController : Component
{
    public readonly TextField _AppNameInput = new(), _IOSBundleIDInput = new(), _GoogleIDInput = new(), _MacOSXIDInput = new(), _WinRTIDInput = new();

    readonly StoreService storeService = new();
    readonly AppConfigService appConfigService = new();
    AppConfig appConfig = new();

    protected override void OnStarted() => OnResetAppConfig();

    /// <summary>
    /// Fetches the configuration anew and overwrites all five fields, so whatever was typed is
    /// lost.
    /// </summary>
    public void OnResetAppConfig()
    {
        appConfig = appConfigService.GetAppConfig();
        _AppNameInput.Text = appConfig.GetAppName();
        _IOSBundleIDInput.Text = appConfig.GetAppIdIOS();
        _GoogleIDInput.Text = appConfig.GetAppIdAndroid();
        _MacOSXIDInput.Text = appConfig.GetAppIdOSX();
        _WinRTIDInput.Text = appConfig.GetAppIdWinRT();
    }

    public void OnBuy()
    {
        TakeInputs();
        storeService.OpenBuyAppDialog(appConfig);
    }

    public void OnRateApp()
    {
        TakeInputs();
        storeService.OpenRateDialog(appConfig);
    }

    /// <summary>
    /// Must run before each use of appConfig, since typing alone does not change it. The WinRT
    /// field is stored in m_AppIdMetro.
    /// </summary>
    void TakeInputs()
    {
        appConfig.m_AppName = _AppNameInput.Text;
        appConfig.m_AppIdIOS = _IOSBundleIDInput.Text;
        appConfig.m_AppIdAndroid = _GoogleIDInput.Text;
        appConfig.m_AppIdOSX = _MacOSXIDInput.Text;
        appConfig.m_AppIdMetro = _WinRTIDInput.Text;
    }
}
