using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Leads from a stage back to the map. What is seen, hidden and pressed is the object above it.</summary>
public sealed class ButGoToMap : Component
{
    public static ButGoToMap? Inst;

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

    public static bool IsVisible => Inst is { Owner.Parent.IsActiveInScene: true };

    public static void ReturnToMap() => Transition.GoTo(ScTreasure.StageChoice.Map);
}
