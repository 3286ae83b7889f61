using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The parents' bubble where the parents have an area of their own outside the game.</summary>
public sealed class BubbleChildLoadParentsArea : Component
{
    public required Touchable touchable;

    protected override void OnCreated() => touchable.OnTouchUpEvent += GoToParentArea;

    protected override void OnDestroyed() => touchable.OnTouchUpEvent -= GoToParentArea;

    static void GoToParentArea(Touchable bubble)
    {
        if (bubble.IsTap)
            AppContextLayerHelper.implementation?.GoToParentArea();
    }
}
