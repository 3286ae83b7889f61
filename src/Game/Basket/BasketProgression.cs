using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

/// <summary>Chooses between things and digits: apples and stones are counted as things, all else as digits, and later one time in five the other way.</summary>
public static class BasketProgression
{
    const int SurprisesInHundred = 20;

    public static VisuMode ComputeBasketVisuMode()
    {
        var usuallyThings = Inst!.GetCurrentModel().m_ModelName is Model.Apple or Model.Stone;
        var isSurprise = DiamondProgressionManager.Inst is { level: > 0 } && Chance.Whole(0, 100) < SurprisesInHundred;
        return usuallyThings != isSurprise ? VisuMode.ShowElt : VisuMode.ShowCard;
    }
}
