namespace Quillfen.Tallyvale;

/// <summary>The spine of the game: every diamond is bought with a deal, and each full constellation opens more of the world.</summary>
public sealed partial class DiamondProgressionManager : Component
{
    public static DiamondProgressionManager? Inst;

    public readonly Save save = new();
    public int level, achieved;
    public State state;
    public MapDiamondSubStage? mapSubStage;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public void SetDiamondStage(DiamondStage? stage) { }

    public void InitializeLevel(int level, int achieved, State state, bool gameFinished)
    {
        (save.level, save.achieved, save.state, save.gameFinished) = (level, achieved, state, gameFinished);
        (this.level, this.achieved, this.state) = (level, achieved, state);
    }
}
