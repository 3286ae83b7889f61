namespace Quillfen.Tallyvale;

public sealed class PersistantData_HouseManager : HouseProgressionManager.Save
{
    public PersistantData_HouseManager() => m_DataVersion = 1;

    public override void ExportObjToData(object source)
    {
        var manager = (HouseProgressionManager)source;
        manager.UpdateSave();
        TakeValues(manager.save);
    }
}

public static class HouseManager_Extension
{
    public static void ImportDataToObj(HouseProgressionManager? manager, PersistantData_HouseManager data) => manager?.LoadDataToSave(data);
}
