using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Core;

// The stages of the scene, and which of them is shown.
public sealed partial class ScTreasure
{
    static readonly Dictionary<Type, StageChoice> choices = new()
    {
        [typeof(MapStage)] = StageChoice.Map,
        [typeof(DiamondStage)] = StageChoice.Diamond,
        [typeof(MarketStage)] = StageChoice.Market,
        [typeof(Market2Stage)] = StageChoice.Market2,
        [typeof(Market3Stage)] = StageChoice.Market3,
        [typeof(Market4Stage)] = StageChoice.Market4,
        [typeof(Market5Stage)] = StageChoice.Market5,
        [typeof(GoldStage)] = StageChoice.Gold,
        [typeof(StStage)] = StageChoice.Stone,
        [typeof(FishStage)] = StageChoice.Fish,
    };

    public Stage? m_CurrentStage, m_CurrentStageOld;
    public readonly Dictionary<Type, Stage> m_StageMap = [];

    /// <summary>In the order of their registration, in which they also get their time.</summary>
    public readonly List<Stage> m_Stages = [];

    public readonly Dictionary<StageChoice, Stage> m_StageChoiceMap = [];

    /// <summary>Done when the stage that is shown can be seen: until then clouds hide it.</summary>
    public Task StagePictures { get; private set; } = Task.CompletedTask;

    public StageChoice GetCurrentStage() => m_Logic.m_CurrentStageChoice;
    public Stage? GetStage(StageChoice choice) => m_StageChoiceMap.GetValueOrDefault(choice);

    /// <summary>The stage of exactly this class.</summary>
    public T? GetStage<T>() where T : Stage => m_StageMap.GetValueOrDefault(typeof(T)) as T;

    public void RegisterStage(Stage stage)
    {
        if (!m_StageMap.TryAdd(stage.GetType(), stage))
        {
            Log.Error($"Stage {stage.Owner.Name} already registered");
            return;
        }
        m_Stages.Add(stage);
        var choice = choices.GetValueOrDefault(stage.GetType(), StageChoice.Apple);
        m_StageChoiceMap[choice] = stage;
        foreach (var swarm in stage.ArrBeeSwarm)
            BeeSwarmManager?.RegisterSwarm(swarm, choice);
    }

    /// <summary>Shows another stage at once. A choice without a stage is the caller's mistake.</summary>
    public void SetCurrentStage(StageChoice choice)
    {
        var next = m_StageChoiceMap[choice];
        // The map shall show where the child comes from.
        var left = m_Logic.m_CurrentStageChoice;
        if (m_CurrentStage is not MapStage && GetStage<MapStage>() is { } map && map.stageChoice != left)
            map.Focus(left);

        if (m_CurrentStage != null)
        {
            m_CurrentStage.LeaveStage(choice);
            m_CurrentStageOld = m_CurrentStage;
        }
        foreach (var stage in m_Stages)
            stage.SetVisible(false);

        m_Logic.m_CurrentStageChoice = choice;
        m_CurrentStage = next;
        ButGoToMap.SetVisible(choice != StageChoice.Map);
        ButGoToMenu.SetVisible(choice == StageChoice.Map);
        if (choice == StageChoice.Apple)
            World.Physics.Gravity = new(0, -20, 0);

        next.SetVisible(true);
        if (choice != StageChoice.Gold) // the mine stays where its shaft has led
            next.Owner.Position = default;
        next.EnterStage();
        StagePictures = World.Pictures.ReadyNearView(next.Owner); // as seen from where its camera stands
        if (next != m_CurrentStageOld)
        {
            if (BeeSwarmManager != null)
                BeeSwarmManager.currentStage = choice;
            MapMusicManager?.OnEnterStage(choice);
        }

        Status?.SetCurrentStageChoice(choice);
        m_TutoGlobal.ManualUpdate();
        Save(false);
        if (choice == StageChoice.Map)
            dataStorageManager?.PersistChanges();
    }
}
