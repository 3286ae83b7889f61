using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The counting basket: the board on which a child adds and pays.</summary>
public sealed class BkBasket : Touchable
{
    public enum VisuMode { ShowElt, ShowCard }

    public enum GuideMode { FullyGuided, HelpCarry, NotGuided }

    public static BkBasket? Inst;

    public readonly ActionManager MActionManager = new();
    public ModelBase? m_CurrentModel;
    public bool m_IsOpen, m_IsAskedToOpen;
    public float m_TimeAskedToOpen;

    /// <summary>Testers may open the basket while it is blocked.</summary>
    public bool m_Debug_CanOpenBasketIfBlocked;

    public bool IsOpen() => m_IsOpen;
    public bool IsOpenOrAskedToOpen() => m_IsOpen;
    public void AskToOpen() { }
    public void PostLoad() { }
    public void SetCurrentModel(Model model) { }
}
