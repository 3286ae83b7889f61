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

public static class DiamondManager_Extension
{
    public static void ImportDataToObj(DiamondProgressionManager? manager, PersistantData_DiamondManager data) =>
        manager?.InitializeLevel(data.level, data.achieved, data.state, data.gameFinished);
}
