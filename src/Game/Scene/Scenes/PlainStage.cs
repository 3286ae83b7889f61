using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>A stage with nothing but its landscape, shown in the place of a real one.</summary>
public abstract class PlainStage(StageChoice choice) : Stage
{
    protected override void OnStarted()
    {
        base.OnStarted();
        // The root knows the choices of the real classes only.
        if (Inst != null)
            Inst.m_StageChoiceMap[choice] = this;
    }
}
