using static Quillfen.Tallyvale.MarketBubbleManager;
using static Quillfen.Tallyvale.Model;

namespace Quillfen.Tallyvale;

/// <summary>
/// One level of the world: the prices of the diamonds of its constellation, in the order in which they are offered. A saved game only
/// counts levels and diamonds: prices may change, but not how many there are.
/// </summary>
public sealed record DiamondProgressionLevel(List<DiamondDeal> deals)
{
    /// <summary>A game has deals of its own, since paying one writes into it.</summary>
    public static List<DiamondProgressionLevel> Table() =>
    [
        Of(IconEnum.Diamond6, (5, Apple), (6, Apple), (7, Apple), (8, Apple), (9, Apple), (15, Apple)),
        Of(IconEnum.Diamond5, (60, Apple), (5, Stone), (1, Coin), (70, Stone), (6, Coin)),
        Of(IconEnum.Diamond4, (6, Fish), (8, Coin), (225, Apple), (10, Coin)),
        Of(IconEnum.Diamond3, (4, FoodA), (30, Coin), (3, FoodB)),
        Of(IconEnum.Diamond2, (30, Gold), (10, FoodB)),
        Of(IconEnum.Diamond1, (54321, Coin)),
    ];

    static DiamondProgressionLevel Of(IconEnum diamond, params (int Cost, Model Model)[] prices) =>
        new([.. prices.Select(price => new DiamondDeal(price.Cost, price.Model, diamond))]);
}
