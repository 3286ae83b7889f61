using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The parents' bubble where the parents have an area of their own outside the game.</summary>
public sealed class BubbleChildLoadParentsArea : Component
{
    public required Touchable touchable;

    protected override void OnCreated() => touchable.m_ClickedUp += GoToParentArea;

    protected override void OnDestroyed() => touchable.m_ClickedUp -= GoToParentArea;

    static void GoToParentArea() => AppContextLayerHelper.implementation?.GoToParentArea();
}
