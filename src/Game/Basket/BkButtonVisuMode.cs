using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Switches the board between things and digits. The lessons choose that for the child, so it is never shown.</summary>
public sealed class BkButtonVisuMode : Touchable
{
    public required SceneObject m_Fond, m_IconResource, m_Letter;

    double m_BounceStartTime = -2, m_BounceEndTime = -1;

    public override void ManualUpdate()
    {
        var share = (float)Math.Min(1, (Clock.Time - m_BounceStartTime) / (m_BounceEndTime - m_BounceStartTime));
        Owner.LocalScale = new(1 - share * (1 - share));
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (!m_Fond.Active)
            return;
        BkBasket.Inst!.ToggleVisuMode();
        SetVisible(false);
        StartBouncing(0.25f);
    }

    /// <summary>Hides it whatever is asked.</summary>
    public void SetVisible(bool visible) => m_Fond.Active = m_IconResource.Active = m_Letter.Active = false;

    public void StartBouncing(float seconds) => (m_BounceStartTime, m_BounceEndTime) = (Clock.Time, Clock.Time + seconds);
}
