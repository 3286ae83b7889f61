using Vexo.Persistence;
using static Quillfen.Tallyvale.ProgressionUtility;

namespace Quillfen.Tallyvale;

/// <summary>Tells how far a stored profile has come.</summary>
public interface IProgressionCalculator
{
    Progression Compute(DataPersistenceObjectModel state);
}

public sealed class ProgressionCalculator : IProgressionCalculator
{
    public Progression Compute(DataPersistenceObjectModel state)
    {
        if (state.GetData().GetValueOrDefault(ProfileStatusManager.StorageKey) is not { } stored)
            return new();
        var record = (ProfileStatusManager.StatusInfo)stored;
        return new()
        {
            diamondsCollected = GetCollectedDiamondsCount(record),
            totalDiamonds = GetTotalDiamonds(),
            maxCashAndPurchases = GetMaxCashEverHeld(record) + GetPurchasesValue(record),
            timeSpentInGame = GetTimeSpentInGame(record),
        };
    }
}
