namespace Quillfen.Tallyvale;

/// <summary>Tells in the game's own words what the child and the parents do.</summary>
public sealed class AnalyticsMgr
{
    public void StartGame() { }
    public void UseAButton(string button) { }
    public void EnterMenuPage(string page, bool askFirstEntry) { }
    public void Pause() { }
    public void UnPause() { }
}
