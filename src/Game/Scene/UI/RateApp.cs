namespace Quillfen.Tallyvale.Utilities;

/// <summary>Leads parents to the pages of this app and of others in the store of their system.</summary>
public sealed class RateApp(IStoreService m_StoreService, IAppConfigService m_AppConfService)
{
    public bool CanShowRateApp() => m_StoreService.IsOnStore(m_AppConfService.GetAppConfig());
    public bool CanBuyApp(IApp app) => m_StoreService.IsOnStore(app);

    public void OpenRateDialog()
    {
        m_StoreService.OpenRateDialog(m_AppConfService.GetAppConfig());
        ProfileContextManager.Instance?.m_AnalyticsMgr.UseAButton("RateApp");
    }

    public void OpenBuyAppDialog(IApp app)
    {
        m_StoreService.OpenBuyAppDialog(app);
        ProfileContextManager.Instance?.m_AnalyticsMgr.UseAButton("MoreGame:" + app.GetAppName());
    }
}
