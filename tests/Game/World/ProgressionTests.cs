using Quillfen.Tallyvale.Core;
using Vexo.Persistence;
using static Quillfen.Tallyvale.DiamondProgressionManager.State;
using static Quillfen.Tallyvale.GeneratorBase.State;

namespace Quillfen.Tallyvale.Tests;

public class ProgressionTests
{
    readonly ProfileStatusManager.StatusInfo record = new();

    [Theory]
    [InlineData(0, 0, WaitForDeal, false, 0)]
    [InlineData(2, 3, WaitForDeal, false, 14)]
    [InlineData(2, 3, DealAgreed, false, 15)] // paid for, but not yet received
    [InlineData(2, 3, DealAgreed, true, 21)]
    public void Diamonds_count_once_they_are_paid_for(int level, int achieved, DiamondProgressionManager.State state, bool finished, int expected)
    {
        var diamonds = record.m_DataDiamondManager;
        (diamonds.level, diamonds.achieved, diamonds.state, diamonds.gameFinished) = (level, achieved, state, finished);
        Assert.Equal(expected, ProgressionUtility.GetCollectedDiamondsCount(record));
    }

    [Fact]
    public void A_wallet_is_worth_its_price_in_coins_counted_or_not()
    {
        Own(Model.Apple, 60, pending: 40);
        Own(Model.Fish, 5);
        Own(Model.Coin, 3);
        Own(Model.Candy, 1000); // not for sale
        Assert.Equal(6, ProgressionUtility.GetCash(record), 0.0001f);
    }

    [Fact]
    public void Only_producers_that_were_bought_have_a_worth()
    {
        var trees = Stage<PersistantData_AppleStage>("AppleStage", new AppleStage()).m_DataGeneratorMgr.m_LDataGenerator;
        var shops = Stage<PersistantData_MarketStage>("MarketStage", new MarketStage()).m_DataGeneratorMgr.m_LDataGenerator;
        trees.Add(new() { m_State = Opened, m_Cost = 100, m_CostModelName = Model.Apple });
        trees.Add(new() { m_State = Constructing, m_Cost = 5 });
        trees.Add(new() { m_State = Buyable, m_Cost = 50 });
        shops.Add(new PersistantData_MktGeneratorShop { m_State = InBox, m_Cost = 1, m_CostModelName = Model.Gold });
        Assert.Equal(2 + 5 + 25, ProgressionUtility.GetPurchasesValue(record));
    }

    [Theory]
    [InlineData("House2", HouseControllerState.WaitForBuyingHouse, 0, 0)]
    [InlineData("House2", HouseControllerState.BuildingHouse, 0, 1)]
    [InlineData("House2", HouseControllerState.WaitForBuyingGift, 2, 3)]
    [InlineData("House2", HouseControllerState.BuildingGift, 2, 4)]
    [InlineData("House2", HouseControllerState.OpeningGift, 3, 4)]
    [InlineData("House2", HouseControllerState.WaitForOpeningGift, 6, 7)]
    [InlineData("House3", HouseControllerState.Chill, 12, 13)]
    [InlineData("House4", HouseControllerState.Chill, 1, 0)]
    public void A_house_is_worth_what_was_paid_for_it_and_its_gifts(string name, HouseControllerState state, int opened, int paid)
    {
        record.m_DataHouseManager.houseSaves.Add(new() { name = name, state = state, elementIndex = opened });
        var prices = HouseProgression.Table().Where(house => $"{house.houseName}" == name).SelectMany(static house => house.elementDeals.Prepend<MarketDeal>(house.houseDeal));
        foreach (var model in prices.Take(paid).GroupBy(static deal => deal.m_ModelNameCost, static deal => deal.m_Cost))
            Own(model.Key, model.Sum());

        Assert.Equal(ProgressionUtility.GetCash(record), ProgressionUtility.GetPurchasesValue(record), 0.0001f);
    }

    [Fact]
    public void A_stored_profile_tells_how_far_it_is_and_one_without_a_game_is_at_the_start()
    {
        var state = new DataPersistenceObjectModel();
        Assert.Equal((0, 0), Summary(state));

        record.m_DataDiamondManager.achieved = 4;
        record.m_DataBkCounterMgr.m_maxCashEverHeld = 7;
        record.m_PlayerTotalTime = 90;
        state.GetData()["Status"] = record;
        Assert.Equal((4, 21), Summary(state));
        Assert.Equal("""{"diamondsCollected":4,"totalDiamonds":21,"maxCashAndPurchases":7.0,"timeSpentInGame":90.0}""",
            new EngineJsonSerializor().Serialize(new ProgressionCalculator().Compute(state)));

        static (int, int) Summary(DataPersistenceObjectModel state)
        {
            var progression = new ProgressionCalculator().Compute(state);
            return (progression.diamondsCollected, progression.totalDiamonds);
        }
    }

    [Theory]
    [InlineData(3, 10, 10, 2, 999, 999, 1)] // diamonds first
    [InlineData(3, 10, 10, 3, 11, 5, -1)] // then coins
    [InlineData(3, 1_000_000, 10, 3, 1_000_000.5f, 5, 1)] // rounding decides nothing, so time does
    [InlineData(3, 10, 10, 3, 10, 10, 0)]
    [InlineData(0, 0, 0, 0, 0, 0, 0)]
    public void Profiles_compare_by_diamonds_then_coins_then_time(int diamonds, float coins, float time, int otherDiamonds, float otherCoins, float otherTime, int expected)
    {
        var one = new Progression { diamondsCollected = diamonds, maxCashAndPurchases = coins, timeSpentInGame = time };
        var other = new Progression { diamondsCollected = otherDiamonds, maxCashAndPurchases = otherCoins, timeSpentInGame = otherTime };
        Assert.Equal(expected, Math.Sign(one.CompareTo(other)));
        Assert.Equal(-expected, Math.Sign(other.CompareTo(one)));
    }

    void Own(Model model, int known, int pending = 0)
    {
        var counter = new BkCounter();
        (counter.m_Logic.m_Nb, counter.m_Logic.m_TotalUnknown) = (known, pending);
        record.m_DataBkCounterMgr.SetData(model.ToString(), counter);
    }

    T Stage<T>(string key, Stage stage) where T : PersistantData_Scene
    {
        record.SetScene(key, stage);
        return (T)record.GetSceneData(key)!;
    }
}
