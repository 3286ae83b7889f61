namespace Quillfen.Tallyvale;

/// <summary>The worth of what a game record holds.</summary>
public static class ProgressionUtility
{
    public static float GetCash(PersistantData_Treasure record) => 0;
}
