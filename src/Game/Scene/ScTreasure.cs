namespace Quillfen.Tallyvale.Core;

/// <summary>
/// Root of the game scene: waits for all stages, loads the profile's record, shows one stage at a time
/// and hands every stage the time that has passed.
/// </summary>
[HookOrder(-100)] // stages register with a root that has started
public sealed partial class ScTreasure : Component
{
    /// <summary>Names a stage everywhere in the game; saved as its number.</summary>
    public enum StageChoice
    {
        Map = 0, Apple = 1, Market = 2, Fish = 3, Stone = 4, Gold = 5, Diamond = 6, Bee = 7, Casino = 8,
        Market2 = 9, Market3 = 10, Market4 = 11, Market5 = 12, None = 13,
    }

    /// <summary>The persistent part of the root.</summary>
    public class Logic : PersistantData_Game
    {
        public StageChoice m_CurrentStageChoice = StageChoice.Apple;

        /// <summary>Local time of the last logic step.</summary>
        public DateTime m_LastDate;
    }

    /// <summary>Choices that have no stage in this scene and are not waited for.</summary>
    public List<StageChoice> nonIntegratedStages = [];

    public static ScTreasure? Inst;

    public Stage? m_CurrentStage, m_CurrentStageOld;
    public readonly Dictionary<Type, Stage> m_StageMap = [];
    public readonly List<Stage> m_Stages = [];
    public readonly Dictionary<StageChoice, Stage> m_StageChoiceMap = [];

    public long m_LogicTimeMultiplicator = 1;
    public readonly Logic m_Logic = new();

    /// <summary>Counts down from 3 while the scene starts; -1 once the game runs.</summary>
    public int m_InitializationStep = 2;

    public bool m_GameIsStarted;
    public bool m_StartWithEditorParams;
    public bool m_SpecialModeVexo;

    /// <summary>Asks that the next logic step lasts 20 seconds.</summary>
    public bool m_TimeSpanAccelerationDebug;

    /// <summary>Whether the developers' short cuts are open.</summary>
    public bool IsModeEditorOrVexo => m_StartWithEditorParams || m_SpecialModeVexo;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public StageChoice GetCurrentStage() => m_Logic.m_CurrentStageChoice;
    public Stage? GetStage(StageChoice choice) => m_StageChoiceMap.GetValueOrDefault(choice);
    public T? GetStage<T>() where T : Stage => m_StageMap.GetValueOrDefault(typeof(T)) as T;

    public void RegisterStage(Stage stage) => throw new NotImplementedException();
    public void SetCurrentStage(StageChoice choice) => throw new NotImplementedException();
    public void Save(bool force) => throw new NotImplementedException();
    public void UpdateMaxCashEverHeld() => throw new NotImplementedException();
}
