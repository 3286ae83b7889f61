namespace Quillfen.Tallyvale.Utilities;

/// <summary>Opens a web page as soon as it is touched. Nothing in the game uses this class. Only <see cref="MakersPage"/> is read.</summary>
public sealed class OpenURL : Touchable
{
    public const string MakersPage = "https://quillfen.example/";

    public string m_URL = MakersPage;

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
