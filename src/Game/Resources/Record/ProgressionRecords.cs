namespace Quillfen.Tallyvale;

public sealed class PersistantData_DiamondManager : DiamondProgressionManager.Save
{
    public PersistantData_DiamondManager() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        var save = ((DiamondProgressionManager)source).save;
        (level, achieved, state, gameFinished) = (save.level, save.achieved, save.state, save.gameFinished);
    }
}

public sealed class PersistantData_HouseManager : HouseProgressionManager.Save
{
    public PersistantData_HouseManager() => m_DataVersion = 1;

    public override void ExportObjToData(object source) => TakeValues(((HouseProgressionManager)source).save);
}

public static class DiamondManager_Extension
{
    public static void ImportDataToObj(DiamondProgressionManager? manager, PersistantData_DiamondManager data) =>
        manager?.InitializeLevel(data.level, data.achieved, data.state, data.gameFinished);
}

public static class HouseManager_Extension
{
    public static void ImportDataToObj(HouseProgressionManager? manager, PersistantData_HouseManager data) => manager?.LoadDataToSave(data);
}
