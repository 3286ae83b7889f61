namespace Quillfen.Tallyvale;

public sealed class PersistantData_DiamondManager : DiamondProgressionManager.Save
{
    public PersistantData_DiamondManager() => m_DataVersion = 1;
}

public sealed class PersistantData_HouseManager : HouseProgressionManager.Save
{
    public PersistantData_HouseManager() => m_DataVersion = 1;
}
