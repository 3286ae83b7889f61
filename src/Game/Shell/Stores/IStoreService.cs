namespace Quillfen.Tallyvale;

/// <summary>How an app is called in the stores.</summary>
public interface IApp
{
    string GetAppName();
    string GetAppIdIOS();
    string GetAppIdAndroid();
    string GetAppIdOSX();
    string GetAppIdWinRT();
}

/// <summary>Opens the pages of apps in this system's store.</summary>
public interface IStoreService
{
    bool IsOnStore(IApp app);
    void OpenRateDialog(IApp app);
    void OpenBuyAppDialog(IApp app);
}
