namespace Quillfen.Tallyvale;

/// <summary>
/// Tells in the game's own words what the child and the parents do:
/// which pages they visit, which buttons they use, how long a level takes.
/// </summary>
public sealed class AnalyticsMgr
{
    const string DesignGroup = "Design", StartGroup = "ProgressionStart", FailGroup = "ProgressionFail", CompleteGroup = "ProgressionComplete";

    /// <summary>Has the events written to the log.</summary>
    public bool m_ShowDummyAnalytics;

    string m_CurrentMenuPage = "", m_CurrentFirstEntryFlag = "";
    string m_CurrentGameName = "", m_CurrentChapterName = "", m_CurrentLevelName = "";
    double m_LevelStartTime, m_MenuPageStartTime = -1, m_PauseStartTime = -1;

    static string Scene => World.Current.Scenes.Active.Name;
    string Level => $"{m_CurrentGameName}:{m_CurrentChapterName}:{m_CurrentLevelName}";

    public void UseAButton(string button) => GamingStatsMgr.GetInstance().LogCustom($"{Scene}:ButtonUse:{button}", DesignGroup);

    public void EnterMenuPage(string page, bool askFirstEntry)
    {
        LeaveMenuPage();
        FailCurrentLevel();
        m_CurrentMenuPage = page;
        m_CurrentFirstEntryFlag = askFirstEntry ? "FirstEntry:" : "";
        m_MenuPageStartTime = Clock.Time;
        GamingStatsMgr.GetInstance().LogCustom($"{m_CurrentFirstEntryFlag}{Scene}:MenuEnter:{page}", DesignGroup);
    }

    public void LeaveMenuPage()
    {
        if (m_CurrentMenuPage == "")
            return;
        GamingStatsMgr.GetInstance().LogCustomValue(
            $"{m_CurrentFirstEntryFlag}{Scene}:MenuQuit:{m_CurrentMenuPage}", DesignGroup, (float)(Clock.Time - m_MenuPageStartTime));
        m_CurrentMenuPage = m_CurrentFirstEntryFlag = "";
    }

    /// <summary>A level that still runs counts as failed.</summary>
    public void EnterALevel(string game, string chapter, string level)
    {
        FailCurrentLevel();
        (m_CurrentGameName, m_CurrentChapterName, m_CurrentLevelName) = (game, chapter, level);
        m_LevelStartTime = Clock.Time;
        GamingStatsMgr.GetInstance().LogCustom(Level, StartGroup);
    }

    public void FailCurrentLevel() => EndLevel(FailGroup);
    public void WinCurrentLevel() => EndLevel(CompleteGroup);

    public void StartGame() => m_LevelStartTime = Clock.Time;

    /// <summary>Tells how long a diamond took; both numbers count from 0.</summary>
    public void AchieveStar(int constellation, int star)
    {
        var length = (float)(Clock.Time - m_LevelStartTime);
        m_LevelStartTime = Clock.Time;
        GamingStatsMgr.GetInstance().LogCustomValue($"Diamond:C{constellation + 1}:D{star + 1}", CompleteGroup, length);
    }

    public void Pause() => m_PauseStartTime = Clock.Time;

    /// <summary>The time of a pause counts for no page and no level.</summary>
    public void UnPause()
    {
        var pause = Clock.Time - m_PauseStartTime;
        m_MenuPageStartTime = Math.Min(m_MenuPageStartTime + pause, Clock.Time);
        m_LevelStartTime = Math.Min(m_LevelStartTime + pause, Clock.Time);
    }

    void EndLevel(string group)
    {
        if (m_CurrentGameName == "")
            return;
        GamingStatsMgr.GetInstance().LogCustomValue(Level, group, (float)(Clock.Time - m_LevelStartTime));
        m_CurrentGameName = m_CurrentChapterName = m_CurrentLevelName = "";
    }
}
