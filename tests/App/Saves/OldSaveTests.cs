namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// Two moments of one game, as it was saved when it was played. Such a file tells a state by its bare number, and gifts and diamonds
/// by their count. A line that changes here is a child who finds another world: mend the code, never the file.
/// Only a house that had all its gifts may go from Chill to WaitForBuyingGift, when there is a new one.
/// </summary>
public sealed class OldSaveTests : IDisposable
{
    readonly SavedGames saves = new();

    public void Dispose() => saves.Dispose();

    [Theory]
    [InlineData("village.json",
        "in Apple with 16 diamonds, WaitForDeal",
        "House1 OpeningGift: House1_Garland House1_Cushion1 House1_Cushion2 House1_Cushion3 House1_Cushion4",
        "House2 WaitForOpeningGift: House2_Ladder House2_Garland",
        "House5 WaitForBuyingHouse: ",
        "House3 Teasing: ",
        "stalls: Apple Opened, Fish InBox, Gold Buyable",
        "mine: Digging")]
    [InlineData("town.json",
        "in Diamond with 18 diamonds, DealAgreed",
        "House1 Chill: House1_Garland House1_Cushion1 House1_Cushion2 House1_Cushion3 House1_Cushion4 House1_Periscope House1_CuddlyToy",
        "House2 WaitForBuyingGift: House2_Ladder House2_Garland House2_Flowers",
        "House5 BuildingGift: ",
        "House3 WaitForOpeningHouse: ",
        "stalls: Apple Opened, Fish InBox, Gold Buyable",
        "mine: WaitingForDescend")]
    public void An_old_game_finds_its_houses_gifts_and_diamonds_for_ever(string file, params string[] expected)
    {
        saves.Begin(RichGame.Kept(file));

        Assert.Equal(expected, Found());
        Assert.Empty(saves.Aside);
    }

    static IEnumerable<string> Found() =>
    [
        $"in {Child.Shown} with {Child.Diamonds} diamonds, {Child.Progress.state}",
        .. HouseProgressionManager.Inst!.controllers.Select(static home => $"{home.House.HouseName} {home.State}: {string.Join(' ', GiftsIn(home))}"),
        $"stalls: {string.Join(", ", Enum.GetValues<MarketDeal.Dealer>().Take(3).Select(static dealer => $"{dealer} {MarketSteps.Shop(dealer).m_Logic.m_State}"))}",
        $"mine: {MineChild.Mine.Played.state}",
    ];

    static IEnumerable<HouseElementName> GiftsIn(HouseController home) =>
        HouseSteps.Prices(home.House.HouseNameEnum).elementDeals.Take(home.ElementDealIndex).Select(static gift => gift.m_HouseElementName);
}
