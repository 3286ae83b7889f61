namespace Quillfen.Tallyvale;

/// <summary>The price of a house, and how long its building takes.</summary>
public sealed class HouseDeal : MarketDeal
{
    /// <summary>In seconds.</summary>
    public readonly int m_BuildingDuration;

    /// <summary>The level from which it is for sale.</summary>
    public readonly int m_ConstellationsRequired;

    public HouseDeal(Model modelNameCost, int cost, int constellationsRequired, int buildingDuration)
    {
        (m_Dealer, m_Cost, m_ModelNameCost, m_ModelNameGain) = (Dealer.House, cost, modelNameCost, Model.MaxModel);
        (m_BuildingDuration, m_ConstellationsRequired) = (buildingDuration, constellationsRequired);
    }
}

/// <summary>The price of one gift for a house, how long the mole works on it, and the candies that come with it.</summary>
public sealed class HouseElementDeal : MarketDeal
{
    /// <summary>In seconds.</summary>
    public readonly float m_BuildingDuration;

    public readonly HouseElementName m_HouseElementName;

    /// <summary>The most is never reached, unless it is also the least.</summary>
    public readonly int m_MinCandies, m_MaxCandies;

    public HouseElementDeal(Model modelNameCost, int cost, HouseElementName houseElementName, float buildingDuration, int minCandies, int maxCandies)
    {
        (m_Dealer, m_Cost, m_ModelNameCost) = (Dealer.House, cost, modelNameCost);
        (m_BuildingDuration, m_HouseElementName, m_MinCandies, m_MaxCandies) = (buildingDuration, houseElementName, minCandies, maxCandies);
    }
}
