/*
 * Carries an app's names and ids in public fields, and gives them through IApp to StoreService,
 * which builds page addresses from them.
 */
namespace Quillfen.Tallyvale;

/// <summary>An app's names in the stores, as a settings file gives them.</summary>
public sealed class AppConfig : IApp
{
    public string m_AppName = "", m_ProductFullName = "", m_StandardProductFullName = "", m_ProductId = "", m_ShortProductName = "";
    public string m_AppIdIOS = "", m_AppIdOSX = "", m_AppIdMetro = "", m_AppIdAndroid = "";
    public bool m_OnAmazon;

    public string GetProductFullName() => m_ProductFullName;
    public string GetStandardProductFullName() => m_StandardProductFullName;
    public string GetAppName() => m_AppName;
    public string GetAppIdIOS() => m_AppIdIOS;
    public string GetAppIdAndroid() => m_AppIdAndroid;
    public string GetAppIdOSX() => m_AppIdOSX;
    public string GetAppIdWinRT() => m_AppIdMetro;

    /// <summary>
    /// A shallow copy is enough, as strings cannot change: setting a field of the copy leaves the
    /// source as it was.
    /// </summary>
    public AppConfig Clone() => (AppConfig)MemberwiseClone();
}
