using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Leads from the map back to the menu. What is seen and hidden is the object above it.</summary>
public sealed class ButGoToMenu : Touchable
{
    /// <summary>Seconds between the taps of a child that goes on tapping the way to the map, which was in this place until the clouds came.</summary>
    const float Impatience = 0.7f;

    public static ButGoToMenu? Inst;

    double ignoredAt;

    SceneObject Button => Owner.Parent!;
    protected override bool IgnoresPans => true;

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
        if (Transition.IsPlayingCloudsTransition || Clock.Time - Math.Max(ignoredAt, Transition.Inst?.m_NuageTime ?? 0) < Impatience)
        {
            ignoredAt = Clock.Time;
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
