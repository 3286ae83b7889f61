using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Leads from the map back to the menu. What is seen and hidden is the object above it.</summary>
public sealed class ButGoToMenu : Touchable
{
    public static ButGoToMenu? Inst;

    /// <summary>Until then taps mean the way to the map, which was in this place: whoever is impatient goes on tapping.</summary>
    double ignoresUntil;

    SceneObject Button => Owner.Parent!;

    public static void SetVisible(bool visible)
    {
        if (Inst != null)
            Inst.Button.Active = visible;
    }

    /// <summary>Shows the button in front of a cover that does not go away.</summary>
    public static void ShowBefore(SceneObject? cover)
    {
        SetVisible(true);
        if (Inst != null && cover != null)
            Inst.Button.Position = Inst.Button.Position with { Z = cover.Position.Z - 0.5f };
    }

    protected override void OnCreated() => Inst = this;

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (Transition.IsPlayingCloudsTransition || Clock.Time < ignoresUntil)
        {
            ignoresUntil = Clock.Time + 0.7;
            return;
        }
        ScTreasure.Inst?.Save(false);
        ScLoading.LoadLevel(SceneNames.MainMenu);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Inst == this)
            Inst = null;
    }
}
