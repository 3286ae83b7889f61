using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.GoldSubStageState;

namespace Quillfen.Tallyvale;

/// <summary>The gold mine, which goes down for ever. The camera stays: the whole stage moves up past it.</summary>
public sealed partial class GoldStage : Stage
{
    /// <summary>From one level down to the next, and from the entrance to the first.</summary>
    public const float subStageOffsetY = 20;

    const float subStageAnimationDuration = 1.4f, Volume = 0.4f;
    const int Entrance = -1, LevelsKept = 3;

    public required Template subStagePrefab;

    /// <summary>From the top down. Those that were left far behind are gone, but their places stay and tell how deep the others lie.</summary>
    public readonly List<GoldSubStage?> subStages = [];

    /// <summary>How deep the child has come in all its games: the number of the level that it plays.</summary>
    public int level;

    /// <summary>The place in <see cref="subStages"/> of the level in view.</summary>
    public int currentSubStage = Entrance;

    /// <summary>Every game begins above the ground, until the child taps the door.</summary>
    public bool firstTime = true;

    readonly Save save = new();
    readonly Dictionary<GoldSubStage, GoldSubStageState> subStageStateMap = [];
    bool initialized;
    int currentSubStageLast = Entrance;
    float subStageBaseY;
    int played;
    Routine? move;

    /// <summary>The level and state for which the counters were last set.</summary>
    (int Level, GoldSubStageState State)? countersFor;

    /// <summary>The deepest level that has come to life. One more waits below it, still empty.</summary>
    public GoldSubStage Played => subStages[played]!;

    public bool IsMoving => move is { IsRunning: true };

    GoldGenerationLevel TableEntry => Get<GoldGenerationProgression>()!.GetGenerationInfo(level);

    protected override void OnStarted()
    {
        base.OnStarted();
        Owner.Child("GoldDoor/Door").Get<Touchable>()!.m_TouchUp += OnDoorTouched;
    }

    public override void LogicStart()
    {
        if (initialized)
            return;
        var entry = TableEntry;
        Initialize(entry.nbGold, entry.nbRocks, Digging, ticks: 0);
    }

    public void InitializeFromSave(int level, int nbGold, int nbRocks, GoldSubStageState state, float ticks, bool saved)
    {
        this.level = level;
        // Between two levels there is nothing to restore: the lower one begins afresh.
        if (saved && state is not (None or Descending))
            Initialize(nbGold, nbRocks, state, ticks);
    }

    void Initialize(int nbGold, int nbRocks, GoldSubStageState state, float ticks)
    {
        foreach (var subStage in Owner.GetAllBelow<GoldSubStage>(includeInactive: true))
            Register(subStage);
        var entry = TableEntry;
        Played.InitializeElements(nbGold, nbRocks, entry.minerDiggingCost, entry.minerDiggingCostModel, entry.minerDiggingDuration);
        Played.Paint(level);
        Played.Enter(state);
        Played.stateTimeSpan = new((long)ticks);
        subStageBaseY = Played.Owner.LocalPosition.Y;
        CreateSubStage();
        initialized = save.saved = true;
    }

    public override void LogicUpdate(TimeSpan elapsed)
    {
        if (initialized)
            Played.LogicUpdate(elapsed);
    }

    public override void ManualUpdate()
    {
        if (!initialized)
            return;
        currentSubStage = Math.Clamp(currentSubStage, Entrance, subStages.Count - 1);
        if (currentSubStage != currentSubStageLast)
            StartMove(currentSubStage);
        GenerateNextLevel();
        FollowView();
        ShowCounters();
    }

    public override void EnterStage()
    {
        base.EnterStage();
        BkCounterMgr.Inst?.SetCounterVisible(Model.Gold, true);
        countersFor = null;
        // A move that the clouds cut short has come to its end meanwhile.
        GoToSubStage(firstTime ? Entrance : played);
    }

    /// <summary>Shows a level, or at -1 the entrance, without a move.</summary>
    public void GoToSubStage(int index)
    {
        move?.Stop();
        SetHeight(HeightOf(index));
        DestroyLevelsLeftBehind();
        FollowView();
    }

    public void Register(GoldSubStage subStage)
    {
        subStages.Add(subStage);
        subStageStateMap[subStage] = subStage.state;
    }

    public void Unregister(GoldSubStage subStage)
    {
        subStages[subStages.IndexOf(subStage)] = null;
        subStageStateMap.Remove(subStage);
    }

    public void CreateSubStage()
    {
        var made = subStagePrefab.Copy(Owner);
        made.LocalPosition = new(0, subStageBaseY - subStageOffsetY * subStages.Count, 0);
        Register(made.Get<GoldSubStage>()!);
        made.Name += $"_{subStages.Count}";
        subStages[^1]!.Paint(level + 1);
    }

    /// <summary>The record as it must be at this very moment, since the counters are saved with it.</summary>
    public Save RefreshSave()
    {
        if (!initialized)
            return save;
        (save.level, save.nbGold, save.nbRocks) = (level, Played.GoldOnWall, Played.RocksOnWall);
        (save.state, save.ticks) = (Played.state, Played.stateTimeSpan.Ticks);
        if (Played is { state: WaitingForDiggingDoor, paid: true })
            (save.state, save.ticks) = (DiggingDoor, 0);
        else if (Played.state == Descending)
            save.level++; // the next frame would have made it
        return save;
    }

    void OnDoorTouched()
    {
        if (!firstTime)
            return;
        firstTime = false;
        currentSubStage = 0;
        SoundMgr.PlaySoundOnCam(Sounds.MineGoDown, Volume);
    }

    void GenerateNextLevel()
    {
        var hasJustLeft = Played.state == Descending && subStageStateMap[Played] != Descending;
        subStageStateMap[Played] = Played.state;
        if (!hasJustLeft)
            return;
        level++;
        played++;
        var entry = TableEntry;
        Played.GenerateElements(entry.nbGold, entry.nbRocks, entry.minerDiggingCost, entry.minerDiggingCostModel, entry.minerDiggingDuration);
        Played.Enter(Digging);
        StartMove(played);
        if (played == subStages.Count - 1)
            CreateSubStage();
    }

    void StartMove(int index)
    {
        move?.Stop();
        move = Run(Move(HeightOf(index)));
        World.Pictures.Ready(Played.Owner, LifeToken).Forget("pictures of the level below"); // no camera tells that it comes fast
    }

    IEnumerator<Wait?> Move(float to)
    {
        SoundMgr.PlaySoundOnCam(Sounds.MineGoDown, Volume);
        var from = Owner.Position.Y;
        for (var elapsed = 0f; elapsed < subStageAnimationDuration; elapsed += Clock.Delta)
        {
            SetHeight(InterpolateFct.ElasticEaseInOut(elapsed, from, to - from, subStageAnimationDuration));
            yield return null;
        }
        SetHeight(to);
        DestroyLevelsLeftBehind();
    }

    float HeightOf(int index) => index == Entrance ? subStageBaseY - subStageOffsetY : subStageOffsetY * index;

    void SetHeight(float y) => Owner.Position = new(0, y, 0);

    /// <summary>Only the level in view and its two neighbours live.</summary>
    void FollowView()
    {
        currentSubStage = currentSubStageLast = (int)MathF.Round(Owner.Position.Y / subStageOffsetY);
        for (var i = 0; i < subStages.Count; i++)
            subStages[i]?.Owner.Active = Math.Abs(i - currentSubStage) <= 1;
    }

    void DestroyLevelsLeftBehind()
    {
        foreach (var subStage in subStages.OfType<GoldSubStage>().SkipLast(LevelsKept).ToList())
        {
            Unregister(subStage);
            subStage.Owner.Destroy();
        }
    }

    // The basket has put the counters away while it is open, and brings back those that it found.
    void ShowCounters()
    {
        if (firstTime || countersFor == (level, Played.state) || BkCounterMgr.Inst is not { } counters || counters.HasPushCounters() || BkBasket.Inst is { m_IsOpen: true })
            return;
        countersFor = (level, Played.state);
        counters.HideAlmostAllCounters();
        counters.SetCounterVisible(Model.Gold, true);
        if (Played.state < WaitingForDescend)
            counters.SetCounterVisible(Played.diggingDoorCostModel, true);
    }
}
