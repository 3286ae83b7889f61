namespace Quillfen.Tallyvale;

/// <summary>Which hints the child has understood, and how far it knows the map.</summary>
public sealed class PersistantData_TutoMgr : PersistantData_Base
{
    Dictionary<Type, PersistantData_TutoBase> m_LItemData = [];

    public bool m_HasClickGoToMap, m_HasWonOneCoin;
    public int m_MapVisitCounter;

    public PersistantData_TutoMgr() => m_DataVersion = 1;

    public PersistantData_TutoBase? GetItemData(Type step) => m_LItemData.GetValueOrDefault(step);
}

public sealed class PersistantData_TutoBase : TutoBase.Logic
{
    public PersistantData_TutoBase() => m_DataVersion = 1;
}
