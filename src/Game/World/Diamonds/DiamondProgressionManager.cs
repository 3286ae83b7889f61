namespace Quillfen.Tallyvale;

/// <summary>The spine of the game: every diamond is bought with a deal, and each full constellation opens more of the world.</summary>
public sealed partial class DiamondProgressionManager : Component
{
    public static DiamondProgressionManager? Inst;

    public readonly Save save = new();
    public int level, achieved;
    public MapDiamondSubStage? mapSubStage;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public void SetDiamondStage(DiamondStage? stage) { }
}
