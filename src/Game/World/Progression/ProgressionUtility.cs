using System.Globalization;
using static Quillfen.Tallyvale.GeneratorBase.State;

namespace Quillfen.Tallyvale;

/// <summary>What a game record is worth in diamonds and in coins.</summary>
public static class ProgressionUtility
{
    /// <summary>The coins a child owns, and the coins it has spent.</summary>
    public sealed record Inventory(float cash, float purchases);

    /// <summary>Diamonds of each level.</summary>
    static readonly int[] diamondsNeededToCompleteLevel = [6, 5, 4, 3, 2, 1];

    /// <summary>What one of each resource is worth. Candies and diamonds have no price.</summary>
    static readonly OrderedDictionary<Model, float> priceToCoins = new()
    {
        [Model.Coin] = 1,
        [Model.Apple] = 0.02f,
        [Model.Stone] = 0.02f,
        [Model.Fish] = 0.2f,
        [Model.Bees] = 1 / 30f,
        [Model.FoodA] = 2,
        [Model.FoodB] = 2,
        [Model.FoodC] = 1,
        [Model.Gold] = GoldDealManager.worstPrice,
    };

    public static int GetTotalDiamonds() => diamondsNeededToCompleteLevel.Sum();

    public static int GetCollectedDiamondsCount(PersistantData_Treasure record)
    {
        var diamonds = record.m_DataDiamondManager;
        if (diamonds.gameFinished)
            return GetTotalDiamonds();
        var paidFor = diamonds.state == DiamondProgressionManager.State.DealAgreed ? 1 : 0;
        return diamondsNeededToCompleteLevel.Take(diamonds.level).Sum() + diamonds.achieved + paidFor;
    }

    public static float GetMaxCashEverHeld(PersistantData_Treasure record) => record.m_DataBkCounterMgr.m_maxCashEverHeld;

    public static float GetTimeSpentInGame(PersistantData_Treasure record) => record.m_PlayerTotalTime;

    public static Inventory GetInventoryValueInCoins(PersistantData_Treasure record) => new(GetCash(record), GetPurchasesValue(record));

    /// <summary>The worth of everything in the counters, counted or not.</summary>
    public static float GetCash(PersistantData_Treasure record)
    {
        var cash = 0f;
        foreach (var (model, price) in priceToCoins)
        {
            var counter = record.m_DataBkCounterMgr.GetData(model.ToString());
            var known = counter?.m_Nb ?? 0;
            var pending = counter?.m_TotalUnknown ?? 0;
            if (model == Model.Apple)
                Log.Info(string.Create(CultureInfo.InvariantCulture,
                    $"UpdateMaxCashEverHeld ProgressionUtility: walletItemType:{model}   walletItemTypeQuantity:{known}" +
                    $"   walletItemTypeQuantityPendingAddition:{pending}  cashSoFar:{cash}"));
            cash += price * (known + pending);
        }
        return cash;
    }

    /// <summary>The worth of every producer, house and gift that was bought.</summary>
    public static float GetPurchasesValue(PersistantData_Treasure record) =>
        record.Stages.OfType<ILogicContainer>().SelectMany(stage => stage.Logics).Sum(AddPurchasableValue)
        + record.m_DataHouseManager.houseSaves.SelectMany(PaidDeals).Sum(static deal => priceToCoins[deal.m_ModelNameCost] * deal.m_Cost);

    /// <summary>What was paid for one producer: nothing as long as it is only on offer.</summary>
    public static float AddPurchasableValue(GeneratorBase.Logic? generator) =>
        generator is { m_State: Constructing or InBox or Opened } ? priceToCoins.GetValueOrDefault(generator.m_CostModelName) * generator.m_Cost : 0;

    static IEnumerable<MarketDeal> PaidDeals(HouseProgressionManager.HouseSave house)
    {
        if (house.state < HouseControllerState.BuildingHouse || house.Definition is not { } prices)
            return [];
        var onItsWay = house.state is HouseControllerState.BuildingGift or HouseControllerState.WaitForOpeningGift ? 1 : 0;
        return [prices.houseDeal, .. prices.elementDeals.Take(house.elementIndex + onItsWay)];
    }
}
