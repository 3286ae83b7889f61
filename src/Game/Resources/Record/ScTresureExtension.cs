namespace Quillfen.Tallyvale;

/// <summary>Brings a game record back to life in the game scene.</summary>
public static class ScTresureExtension
{
    public static void ImportDataToObj(ScTreasure.Logic root, PersistantData_Treasure? record) { }
}
