using System.Diagnostics.CodeAnalysis;
using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>Holds the game record of the profile that plays, and moves it between memory and the profile's storage.</summary>
public sealed class ProfileStatusManager
{
    /// <summary>The game record under the name that saved files know.</summary>
    public sealed class StatusInfo : PersistantData_Treasure;

    public const string StorageKey = "Status";

    readonly IFullDataStorage storage;

    /// <summary>The record's own is a float: after some days of play a single step adds nothing to it.</summary>
    double playTime;

    public ProfileStatusManager(IFullDataStorage storage)
    {
        this.storage = storage;
        Load();
    }

    public StatusInfo Status { get; private set; }

    [MemberNotNull(nameof(Status))]
    public void Load()
    {
        Status = storage.HasKey(StorageKey) && storage.Get<StatusInfo>(StorageKey) is { } stored ? stored : new();
        playTime = Status.m_PlayerTotalTime;
    }

    /// <summary>Hands the record to the storage, whose manager writes the file when the child may leave.</summary>
    public void Save() => storage.Set(StorageKey, Status);

    public void FixedStep() => Status.m_PlayerTotalTime = (float)(playTime += Clock.FixedStep);

    public void SetCurrentStageChoice(ScTreasure.StageChoice choice)
    {
        if (Status.m_CurrentStageChoice == choice)
            return;
        Status.m_CurrentStageChoice = choice;
        Save();
    }
}
