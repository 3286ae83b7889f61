namespace Quillfen.Tallyvale;

/// <summary>The producers of one stage, each under a key of its own.</summary>
public sealed class PersistantData_TsGeneratorMgr : GeneratorManager.Logic
{
    public PersistantData_TsGeneratorMgr() => m_DataVersion = 1;

    public PersistantData_TsGeneratorBase? GetItemData(string key) => m_LDataGenerator.Find(generator => generator.m_Key == key);
}

public class PersistantData_TsGeneratorBase : GeneratorBase.Logic
{
    public PersistantData_TsGeneratorBase() => m_DataVersion = 1;
}

public sealed class PersistantData_MktGeneratorShop : MarketShop.Logic;

public sealed class PersistantData_MarketDealMgr : MarketDealManager.Logic
{
    public PersistantData_MarketDealMgr() => m_DataVersion = 1;
}
