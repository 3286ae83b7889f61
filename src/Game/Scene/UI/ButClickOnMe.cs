using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.UI;

/// <summary>A part of something larger: tells the parts above it, up to the topmost, which one was tapped.</summary>
public class ButClickOnMe : Touchable
{
    public ButClickOnMe? m_Parent;

    /// <summary>A tap on it costs nothing, so it also counts when the finger has slipped.</summary>
    public bool isFree;

    protected override void OnStarted() => m_Parent = Owner.Parent?.Get<ButClickOnMe>();

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (IsTap || isFree)
            m_Parent?.Child_OnTouchUp(Owner.Name);
    }

    /// <summary>A part below this one was tapped.</summary>
    public virtual void Child_OnTouchUp(string name) => m_Parent?.Child_OnTouchUp(name);
}
