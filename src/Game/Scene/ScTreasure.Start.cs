using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Core;

// The start: behind the cover until every stage is there, then the game begins where the child left it.
public sealed partial class ScTreasure
{
    const float LongestWait = 30;

    static readonly StageChoice[] allChoices = Enum.GetValues<StageChoice>();

    /// <summary>Counts down from 3 while the scene starts; -1 once the game runs.</summary>
    public int m_InitializationStep = 2;

    Task coverPictures = Task.CompletedTask;
    double startTime;
    bool hasGivenUp;

    void BeginStart()
    {
        m_InitializationStep = 3;
        m_GameIsStarted = false;
        startTime = Clock.Time;
        if (m_ImageHideStart != null)
            coverPictures = World.Pictures.ReadyNearView(m_ImageHideStart);
        ButGoToMap.SetVisible(false);
        ButGoToMenu.SetVisible(false);
    }

    void StepStart()
    {
        if (ProfileContextManager.Instance is { IsSavedGameOutOfReach: true })
        {
            OfferWayBack("Start.SavedGameClosed"); // in every frame: in the first one the corner has not yet taken its place
            return;
        }
        var hasFailed = m_InitializationStep == 0; // a fault ended the start: half a game would spoil the record
        if (!hasGivenUp && (hasFailed || Clock.Time - startTime > LongestWait))
            GiveUp();
        if (hasFailed || !coverPictures.IsCompleted)
            return;
        if (AllStagesReady())
            m_InitializationStep--;
        if (m_InitializationStep == 1)
            WireManagers();
        else if (m_InitializationStep == 0)
            StartGame();
    }

    bool AllStagesReady() => Array.TrueForAll(allChoices, IsReady);

    bool IsReady(StageChoice choice) =>
        choice == StageChoice.None || m_StageChoiceMap.ContainsKey(choice) || nonIntegratedStages.Contains(choice);

    void GiveUp()
    {
        hasGivenUp = true;
        var missing = string.Join(", ", allChoices.Where(choice => !IsReady(choice)));
        Log.Error("The game does not start. " + (missing == "" ? "A fault ended it." : $"Missing stages: {missing}"));
        OfferWayBack("Start.Stuck");
    }

    void OfferWayBack(string reason)
    {
        ButGoToMenu.ShowBefore(m_ImageHideStart);
        if (m_LoadingTextStart != null)
            (m_LoadingTextStart.Text, m_LoadingTextStart.Owner.Active) = (ProfileContextManager.Instance?.TextManager.Get(reason) ?? "", true);
    }

    void WireManagers()
    {
        var map = GetStage<MapStage>();
        var cave = GetStage<DiamondStage>();
        MapBubbleManager?.Register(map);
        if (MapProgressionManager != null)
            MapProgressionManager.mapStage = map;
        if (DiamondProgressionManager != null)
        {
            DiamondProgressionManager.SetDiamondStage(cave);
            DiamondProgressionManager.SetMapDiamondSubStage(map?.Owner.GetBelow<MapDiamondSubStage>(includeInactive: true));
        }
        HackManager?.SetDiamondStage(cave);
        HackManager?.SetMapStage(map);
    }

    void StartGame()
    {
        if (!m_StartWithEditorParams)
            Load();
        PostLoad();
        SetCurrentStage(m_Logic.m_CurrentStageChoice = SavedStage());
        ProfileContextManager.Instance?.m_AnalyticsMgr.StartGame();
        m_GameIsStarted = true;
        m_InitializationStep = -1;
    }

    void PostLoad()
    {
        LogicStart();
        m_TutoGlobal.PostLoad();
        m_Basket?.PostLoad();
    }

    void LogicStart()
    {
        m_TutoGlobal.ManualStart();
        foreach (var stage in m_Stages)
            stage.LogicStart();
        m_SpecialModeVexo = testerCode != "" && string.Equals(Profile?.Nickname, testerCode, StringComparison.OrdinalIgnoreCase);
        m_LogicTimeMultiplicator = m_SpecialModeVexo ? 10 : 1;
        if (m_SpecialModeVexo && m_Basket != null)
            m_Basket.m_Debug_CanOpenBasketIfBlocked = true;
        if (Status != null)
            Status.Status.m_SaveHasBeenInited = true;
    }

    // The clouds that hide the scene until it is ready, and fly away when the game begins.

    /// <summary>The opening cover; below it lie its ten clouds.</summary>
    public SceneObject? m_ImageHideStart;

    /// <summary>Says why the game does not start. A tap on it leads back to the menu.</summary>
    public TextMesh? m_LoadingTextStart;

    public Sprite[] NuageStartTab = [];
    public readonly List<Vector3> ListStartNuagePos = [];

    /// <summary>How far the clouds have gone, from 0 to 1.</summary>
    public float StartTransNuage;

    /// <summary>Whether clouds or the curtain hide what a child taps. A menu is still seen while the curtain drops on it.</summary>
    public static bool IsCovered => Transition.IsHidingStage
        || Inst is { m_GameIsStarted: true, m_ImageHideStart.Active: true }
        || World.Current.Scenes.Find<GOLoader>() is { } curtain && (curtain.m_IsFadingOut || Inst != null);

    void LayCover()
    {
        if (m_ImageHideStart == null)
            return;
        NuageStartTab = Clouds.Below(m_ImageHideStart);
        ListStartNuagePos.Clear();
        foreach (var cloud in NuageStartTab)
            ListStartNuagePos.Add(cloud.Owner.LocalPosition);
        m_ImageHideStart.Active = true;
    }

    void LiftCover()
    {
        if (m_ImageHideStart is not { Active: true } || !StagePictures.IsCompleted)
            return;
        if (StartTransNuage == 0)
            World.Pictures.TidyBehindCover();
        StartTransNuage += 2 * Clock.Delta;
        if (StartTransNuage < 1)
        {
            foreach (var cloud in NuageStartTab)
                Clouds.FlyAway(cloud, 1 - StartTransNuage);
            return;
        }
        m_ImageHideStart.Active = false;
        Clouds.PutBack(NuageStartTab, ListStartNuagePos);
        StartTransNuage = 0;
    }
}
