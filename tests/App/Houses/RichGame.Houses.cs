namespace Quillfen.Tallyvale.Tests;

static partial class RichGame
{
    // A house that is full, one amid its gifts with candies before it, one that is being built, and one that is only sketched.
    static void EnrichHouses(HeadlessGame game)
    {
        HouseSteps.Home(HouseName.House1).Resume(HouseControllerState.OpeningGift, 7, TimeSpan.FromSeconds(1));
        HouseSteps.Home(HouseName.House2).Resume(HouseControllerState.BuildingGift, 3, TimeSpan.FromSeconds(40));
        HouseSteps.Home(HouseName.House2).GenerateCandies(4);
        HouseSteps.Home(HouseName.House5).Resume(HouseControllerState.BuildingHouse, 0, TimeSpan.FromSeconds(90));
        game.Step(2);
    }
}
