namespace Quillfen.Tallyvale;

public sealed class PersistantData_GoldStage : GoldStage.Save
{
    public override void ExportObjToData(object source)
    {
        var save = ((GoldStage)source).RefreshSave();
        (level, nbGold, nbRocks, state, ticks, saved) = (save.level, save.nbGold, save.nbRocks, save.state, save.ticks, save.saved);
    }
}

public static class GoldStage_Extension
{
    public static void ImportDataToObj(GoldStage stage, PersistantData_GoldStage data) =>
        stage.InitializeFromSave(data.level, data.nbGold, data.nbRocks, data.state, data.ticks, data.saved);
}
