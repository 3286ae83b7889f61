using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Leads from a stage back to the map. What is seen, hidden and pressed is the object above it.</summary>
public sealed class ButGoToMap : Touchable
{
    public static ButGoToMap? Inst;

    public Vector3 originalScale;
    public BkBasket? bkBasket;

    SceneObject Button => Owner.Parent!;
    protected override bool IgnoresPans => true;

    /// <summary>Whether the child can see the button.</summary>
    public static bool IsVisible => Inst is { Button.IsActiveInScene: true };

    public static void SetVisible(bool visible)
    {
        if (Inst != null)
            Inst.Button.Active = visible;
    }

    public static void ReturnToMap() => Transition.GoTo(ScTreasure.StageChoice.Map);

    protected override void OnCreated() => Inst = this;

    protected override void OnStarted() => originalScale = Button.LocalScale;

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Button.LocalScale = 0.8f * originalScale;
    }

    public override void OnTouchCanceled()
    {
        base.OnTouchCanceled();
        Button.LocalScale = originalScale;
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        TutoManager.Instance?.m_TutoClicPosition_Back?.SetUnderstood(true);
        Button.LocalScale = originalScale;
        if (bkBasket == null || !bkBasket.IsOpenOrAskedToOpen())
            ReturnToMap();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Inst == this)
            Inst = null;
    }
}
