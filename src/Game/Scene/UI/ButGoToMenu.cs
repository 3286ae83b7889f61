namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Leads from the map back to the menu. What is seen and hidden is the object above it.</summary>
public sealed class ButGoToMenu : Component
{
    public static ButGoToMenu? Inst;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public static void SetVisible(bool visible)
    {
        if (Inst != null)
            Inst.Owner.Parent!.Active = visible;
    }
}
