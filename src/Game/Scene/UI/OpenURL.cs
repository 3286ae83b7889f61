namespace Quillfen.Tallyvale.Utilities;

/// <summary>Opens a web page as soon as it is touched. Nothing in the game uses this class.</summary>
public sealed class OpenURL : Touchable
{
    public string m_URL = BuildEnv.MakersPage;

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        OpenUrl(m_URL);
    }

    /// <summary>Title and new page are what other systems ask for; a browser decides for itself.</summary>
    public static void OpenUrl(string address, string? title = null, bool forceNewPage = false)
    {
        World.Current.Application.OpenPage(address);
        ProfileContextManager.Instance?.m_AnalyticsMgr.UseAButton(address);
    }
}
