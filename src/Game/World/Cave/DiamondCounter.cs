using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>The counter of the diamonds shows the kind that the child is collecting, and how many of it shine.</summary>
static class DiamondCounter
{
    static BkCounter Counter => BkCounterMgr.Of(Model.Diamond);

    /// <summary>Gives the counter one diamond of each kind in place of its icon.</summary>
    public static void Dress()
    {
        var kinds = new SceneObject("Diamonds", active: Counter.m_IsVisible) { Enumerable.Range(1, DiamondTemplates.Kinds).Select(DiamondTemplates.OnCounter) };
        Counter.m_GOIcon?.DestroyNow();
        Counter.m_IconDir!.Add(Counter.m_GOIcon = kinds);
    }

    public static Diamond Picture(DiamondConstellation constellation) => Counter.m_GOIcon!.Child($"Diamond{constellation.diamonds.Count}").Get<Diamond>()!;

    public static void Show(DiamondConstellation constellation)
    {
        var shown = Picture(constellation);
        foreach (var kind in Counter.m_GOIcon!.Children)
            kind.Active = kind == shown.Owner;
        shown.State = constellation.Achieved > 0 ? DiamondState.Achieved : DiamondState.Achievable;
        Counter.SetNb(constellation.Achieved);
    }
}
