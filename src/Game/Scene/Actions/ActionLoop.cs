namespace Quillfen.Tallyvale.Actions;

/// <summary>A serie that runs several times. Nothing in the game uses this class.</summary>
public sealed class ActionLoop(int nbLoop = 1) : ActionSerie
{
    public int m_NbLoop = nbLoop;
    public int m_CurrentLoop;

    protected override bool RunsAgain() => ++m_CurrentLoop < m_NbLoop;
}
