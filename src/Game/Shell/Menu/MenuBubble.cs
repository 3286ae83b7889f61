using Quillfen.Tallyvale.Actions;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The cluster of bubbles that pops up when the menu appears.</summary>
public sealed class MenuBubble : Component
{
    public required List<BubbleChild> m_LBubble;

    /// <summary>The bubble to play with, and the one for the parents.</summary>
    public required BubbleChild m_BblPuzzle, m_BblParents;

    readonly ActionManager actionManager = new();

    protected override void OnStarted()
    {
        foreach (var bubble in m_LBubble)
            bubble.Init();
        Owner.LocalScale = default;
        actionManager.Start();
        var popUp = new ActionInterpolate(Equations.BounceEaseOut, 0, 1, 0.5f);
        popUp.m_UpdateValue = () => Owner.LocalScale = new(popUp.m_Result);
        actionManager.Add(popUp);
        Refresh();
    }

    protected override void OnFrame() => actionManager.Update();

    /// <summary>Shows again which bubbles can be used.</summary>
    public void Refresh()
    {
        m_BblPuzzle.Active(true);
        m_BblParents.Owner.Active = AppContextLayerHelper.implementation?.CanShowParentArea() ?? false;
    }
}
