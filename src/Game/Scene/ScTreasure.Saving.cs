using Vexo.Persistence;

namespace Quillfen.Tallyvale.Core;

// The way between the live scene and the profile's game record.
public sealed partial class ScTreasure
{
    /// <summary>From one write in the middle of play to the next.</summary>
    static readonly TimeSpan writingPause = TimeSpan.FromSeconds(30);

    // Not by the frames: a laptop that has slept may wake for a few seconds only.
    WallMoment? lastWrite;
    bool isWriteDue, hasRehearsed;

    static ProfileStatusManager? Status => ProfileContextManager.Instance?.ProfileStatusManager;

    /// <summary>Copies the live game into the record and stores that. Before the game has started nothing is saved.</summary>
    public void Save(bool force)
    {
        if (!m_GameIsStarted || !force && m_StartWithEditorParams)
            return;
        if (Status == null)
        {
            Log.Warning("The game is not saved: its scene has no profile context.");
            return;
        }
        Status.Status.ExportObjToData(this);
        Status.Save();
    }

    /// <summary>The child has achieved something that a power cut must not take: it goes to the disk now, or when the pause is over.</summary>
    public void SaveSoon() => isWriteDue |= m_GameIsStarted;

    void WriteIfDue()
    {
        if (!m_GameIsStarted || dataStorageManager == null)
            return;
        if (!hasRehearsed)
            Rehearse();
        if (!isWriteDue || lastWrite?.Elapsed < writingPause)
            return;
        (isWriteDue, lastWrite) = (false, WallMoment.Now);
        Save(false);
        dataStorageManager.PersistChanges();
    }

    // PERF: the first record takes some frames to become a text. Let that be behind the cover, not after the child's first sum.
    void Rehearse()
    {
        hasRehearsed = true;
        var record = new ProfileStatusManager.StatusInfo();
        record.ExportObjToData(this);
        new JsonSerializor().Serialize(record);
    }

    /// <summary>Once the child has counted or paid: it may be richer than ever.</summary>
    public void UpdateMaxCashEverHeld()
    {
        Save(true);
        if (Status != null && BkCounterMgr.Inst is { } counters)
            counters.MaxCashEverHeld = Math.Max(counters.MaxCashEverHeld, ProgressionUtility.GetCash(Status.Status));
    }

    void Load()
    {
        if (Status == null)
            return;
        Status.Load();
        ScTresureExtension.ImportDataToObj(m_Logic, Status.Status);
        if (m_Logic.m_LastDate == default) // a new record: no time has passed yet
            m_Logic.m_LastDate = Clock.LocalNow;
    }

    /// <summary>Where the child left off; a stage that is not there any more becomes the forest.</summary>
    StageChoice SavedStage()
    {
        var saved = Status?.Status.m_CurrentStageChoice ?? m_Logic.m_CurrentStageChoice;
        return m_StageChoiceMap.ContainsKey(saved) ? saved : StageChoice.Apple;
    }
}
