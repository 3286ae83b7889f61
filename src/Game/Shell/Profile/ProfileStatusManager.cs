namespace Quillfen.Tallyvale;

/// <summary>Holds the game record of the profile that plays, and moves it between memory and the profile's storage.</summary>
public sealed class ProfileStatusManager
{
    /// <summary>The record under the name that saved files know.</summary>
    public sealed class StatusInfo : PersistantData_Treasure;

    public const string StorageKey = "Status";

    public StatusInfo Status { get; private set; } = new();

    public void Load() { }
    public void Save() { }
    public void SetCurrentStageChoice(ScTreasure.StageChoice choice) => Status.m_CurrentStageChoice = choice;
}
