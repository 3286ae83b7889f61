using static Quillfen.Tallyvale.HouseElementName;
using static Quillfen.Tallyvale.Model;

namespace Quillfen.Tallyvale;

/// <summary>
/// All that can be bought of one house: itself, and then its gifts in their order. A saved game only counts them: a new gift goes to
/// the end, and none may leave its place, or children would lose one and find another.
/// </summary>
public sealed record HouseProgression(HouseName houseName, HouseDeal houseDeal, List<HouseElementDeal> elementDeals)
{
    /// <summary>Before the first gift there is the first, and after the last the last.</summary>
    public HouseElementDeal GetElementDeal(int index) => elementDeals[Math.Clamp(index, 0, elementDeals.Count - 1)];

    /// <summary>Made anew for each game, since a deal remembers who was paid.</summary>
    public static List<HouseProgression> Table() =>
    [
        new(HouseName.House1, new(Stone, 50, constellationsRequired: 1, buildingDuration: 120),
        [
            // price, gift, seconds, least and most candies
            new(Apple, 20, House1_Garland, 20, 1, 2),
            new(Apple, 30, House1_Cushion1, 20, 1, 2),
            new(Apple, 50, House1_Cushion2, 20, 1, 2),
            new(Apple, 50, House1_Cushion3, 20, 1, 2),
            new(Apple, 50, House1_Cushion4, 20, 1, 2),
            new(Stone, 20, House1_Periscope, 60, 1, 2),
            new(Apple, 70, House1_CuddlyToy, 120, 10, 10),
        ]),
        new(HouseName.House2, new(Stone, 100, constellationsRequired: 2, buildingDuration: 500),
        [
            new(Stone, 20, House2_Ladder, 20, 3, 5),
            new(Stone, 20, House2_Garland, 40, 3, 5),
            new(Apple, 20, House2_Flowers, 40, 3, 5),
            new(Fish, 2, House2_Drums, 100, 3, 5),
            new(Stone, 40, House2_Bed, 100, 3, 5),
            new(Coin, 2, House2_Banjo, 500, 10, 10),
        ]),
        new(HouseName.House5, new(Stone, 100, constellationsRequired: 3, buildingDuration: 500),
        [
            new(FoodA, 3, House5_Plant, 60, 6, 10),
            new(Fish, 1, House5_Fountain, 60, 6, 10),
            new(Coin, 5, House5_Stove, 120, 6, 10),
            new(FoodC, 2, House5_Tea, 120, 6, 10),
            new(FoodB, 1, House5_Hammock, 500, 6, 10),
            new(Coin, 10, House5_Gramophone, 500, 20, 20),
        ]),
        new(HouseName.House3, new(Stone, 100, constellationsRequired: 4, buildingDuration: 500),
        [
            new(Apple, 150, House3_Chest, 60, 10, 20),
            new(Coin, 1, House3_PiggyBank1, 60, 10, 20),
            new(Coin, 2, House3_PiggyBank2, 60, 10, 20),
            new(Coin, 2, House3_PiggyBank3, 60, 10, 20),
            new(Coin, 3, House3_PiggyBank4, 120, 10, 20),
            new(Coin, 3, House3_PiggyBank5, 120, 10, 20),
            new(Coin, 5, House3_PiggyBank6, 120, 19, 20),
            new(Gold, 1, House3_Canvas2, 240, 10, 20),
            new(Coin, 15, House3_Diamond, 240, 10, 20),
            new(Coin, 30, House3_Throne, 500, 10, 20),
            new(Gold, 1, House3_Canvas1, 500, 10, 20),
            new(Coin, 50, House3_Crown, 500, 49, 50),
        ]),
    ];
}
