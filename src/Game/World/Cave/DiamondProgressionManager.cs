using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MapProgressionManager;

namespace Quillfen.Tallyvale;

/// <summary>The spine of the game: every diamond is bought with a deal, and each full constellation opens more of the world.</summary>
/// <remarks>
/// The save never holds half a step. A diamond stays "paid for" in it until it has been counted, and the last one of a level
/// until the level has risen: a game that is closed in between hands that diamond over again.
/// </remarks>
[HookOrder(5)] // has the last word on what the cave and the basket show
public sealed partial class DiamondProgressionManager : Component
{
    /// <summary>From this level on the child may switch the basket between things and digits.</summary>
    const int FirstLevelWithModeButton = 3;

    public static DiamondProgressionManager? Inst;

    public readonly Save save = new();
    public readonly List<DiamondProgressionLevel> levels = DiamondProgressionLevel.Table();

    /// <summary>Once the game is finished, one coin buys the finale again.</summary>
    public readonly DiamondDeal postDeal = new(1, Model.Coin, MarketBubbleManager.IconEnum.Diamond1);

    /// <summary>Whoever writes one of these three finds it shown in the next frame.</summary>
    public int level, achieved;
    public State state;

    /// <summary>Whether a diamond that was paid for appears with a show.</summary>
    public bool animationEnabled = true;

    /// <summary>A diamond is being counted, or a level is rising.</summary>
    public bool animating;

    public MapDiamondSubStage? mapSubStage;

    /// <summary>The diamonds of this level that have been concluded; <see cref="achieved"/> follows it.</summary>
    int achievedCache;
    int achievedOld, levelOld = -1;
    State stateOld;

    public DiamondStage? Stage { get; set; }
    public int Level => level;
    public int Achieved => achieved;
    public bool IsAnimating => animating;

    static ScTreasure Root => ScTreasure.Inst!;
    DiamondStage Cave => Stage!;
    List<DiamondDeal> Deals => levels[ValidateLevel(level)].deals;
    StarConstellation? MapStars => mapSubStage?.GetConstellation(Deals.Count);

    protected override void OnCreated() => Inst = this;

    protected override void OnFrame()
    {
        if (Stage == null || ScTreasure.Inst is not { m_GameIsStarted: true })
            return;
        if (achieved == achievedOld)
            achieved = achievedOld = achievedCache;
        else if (Cave.constellation != null)
            UpdateManualConstellationState(achieved);
        if (level != levelOld)
            UpdateLevel(animate: false, updateStarConstellation: true, updateMap: true);
        if (state != stateOld)
            UpdateStateStart(animationEnabled);
        if (Cave.Owner.IsActiveInScene)
            UpdateButtonsVisibility();
        UpdateBasketButtonVisibility();
    }

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public State GetState() => state;
    public DiamondStage? GetDiamondStage() => Stage;
    public void SetDiamondStage(DiamondStage? stage) => Stage = stage;
    public void SetMapDiamondSubStage(MapDiamondSubStage? subStage) => mapSubStage = subStage;
    public int ValidateLevel(int level) => Math.Clamp(level, 0, levels.Count - 1);

    public bool IsGameFinished() => level == levels.Count - 1 && Stage?.constellation is { } sky && sky.IsAchievedAndUpToDate();
    public bool IsGameJustFinished() => IsGameFinished() && level == levelOld + 1;

    /// <summary>The price has been paid. The save knows at once, since the counter has already lost it.</summary>
    public void DealAgreed()
    {
        state = State.DealAgreed;
        UpdateSave();
    }

    /// <summary>The diamond has reached its place.</summary>
    public void DealAcknowledged() => state = State.DealAcknowledged;

    public void UpdateSave() => (save.state, save.level, save.achieved) = (state, level, Math.Max(achievedCache, achieved));

    /// <summary>Goes on with a saved game. The count and the state take effect in the next frame.</summary>
    public void InitializeLevel(int level, int achieved, State state, bool gameFinished)
    {
        // A finished game at an earlier level would ask for a coin where none can be had.
        this.level = save.level = gameFinished ? levels.Count - 1 : ValidateLevel(level);
        (this.state, save.state, save.gameFinished) = (state, state, gameFinished);
        if (Stage != null)
            UpdateLevel(animate: false, updateStarConstellation: true, updateMap: true);
        this.achieved = save.achieved = Math.Clamp(achieved, 0, Deals.Count);
        BkCounterMgr.Inst?.GetCounter(Model.Diamond)?.SetNb(this.achieved);
    }

    public void UpdateLevel(int level, bool animate, bool updateStarConstellation, bool updateMap)
    {
        this.level = level;
        UpdateLevel(animate, updateStarConstellation, updateMap);
    }

    /// <summary>Begins the level with an empty constellation; with <paramref name="animate"/> the cave shows that at the child's next visit.</summary>
    public void UpdateLevel(bool animate, bool updateStarConstellation, bool updateMap)
    {
        level = levelOld = ValidateLevel(level);
        achieved = achievedOld = achievedCache = 0;
        Cave.SetCurrentConstellation(Cave.GetConstellation(Deals.Count), waitForEnterStage: animate)?.ResetAchieved();
        OfferDeal(0);
        if (updateMap)
            Root.MapProgressionManager?.UpdateLevel(level, animate);
        if (updateStarConstellation)
            UpdateMapStarConstellationsState(0);
        Cave.UpdateStarConstellations();
    }

    public void UpdateStateStart(State state, bool animated)
    {
        this.state = state;
        UpdateStateStart(animated);
    }

    /// <summary>Raises the level at once, without any show.</summary>
    public void ConstellationFinished()
    {
        var mapLevel = GetMapProgressionLevel(level + 1);
        save.gameFinished |= mapLevel == null;
        UpdateLevel(level + 1, animate: false, updateStarConstellation: true, updateMap: true);
        NavigateToUnblockedArea(mapLevel, Root.GetStage<MapStage>());
    }

    /// <summary>Lets the map glide to what a level opens.</summary>
    public static void NavigateToUnblockedArea(MapProgressionLevel? mapLevel, MapStage? mapStage)
    {
        if (mapLevel == null || mapStage == null)
            return;
        mapStage.NavigationEnabled = true; // a rich child wins all six diamonds while its first visit still holds the map
        if (mapLevel.Stages is [var stage, ..])
            mapStage.StageChoice = stage;
        else if (mapLevel.Shops is [var dealer, ..])
            mapStage.StageChoice = mapStage.GetShopStage(dealer);
    }

    public static void SetMapBubblesActive(bool active)
    {
        if (Root.MapBubbleManager is { } bubbles)
            (bubbles.BubblesEnabled, bubbles.BubbleEnabledException) = (active, StageChoice.Map);
    }

    static void ReachMilestone(string name) => AppContextLayerHelper.implementation?.ReachMilestone(name);

    void OfferDeal(int index) => Cave.SetDeal(save.gameFinished ? postDeal : Deals[index]);

    void UpdateMapStarConstellationsState(int count) => mapSubStage?.SetCurrentConstellation(MapStars)?.AchieveStar(count);

    /// <summary>The count was written from outside: by a saved game, or by a tester.</summary>
    void UpdateManualConstellationState(int count)
    {
        if (level != levelOld)
            UpdateLevel(animate: false, updateStarConstellation: true, updateMap: true);
        count = Math.Clamp(count, 0, Deals.Count);
        Cave.constellation!.UpdateState(count, animate: false);
        MapStars?.UpdateState(count, animate: false);
        if (Cave.constellation.IsAchieved())
            ConstellationFinished();
        else
        {
            achieved = achievedOld = achievedCache = count;
            OfferDeal(count);
        }
        Cave.UpdateDiamondCounter();
        UpdateSave();
    }

    void UpdateStateStart(bool animated)
    {
        var isInCave = Cave.Owner.IsActiveInScene;
        if (state == State.DealAcknowledged && !isInCave)
            state = State.DealAgreed; // nobody would see it light up: the guide keeps it for the next visit
        stateOld = state;

        if (state is State.DealAgreed or State.WaitForDeal)
            UpdateSave();
        if (state == State.DealAcknowledged)
            Run(DealConclusion());
        else if (state == State.DealAgreed && animated && isInCave)
            Cave.Run(Cave.GenerateNewDiamondAnimated(DealAcknowledged));
        else if (state == State.DealAgreed)
            Cave.GenerateNewDiamond(DealAcknowledged);
    }

    IEnumerator<Wait?> DealConclusion()
    {
        animating = true;
        var sky = Cave.constellation!;
        achievedCache = Math.Min(sky.Achieved + 1, Deals.Count);
        if (!save.gameFinished)
            ProfileContextManager.Instance?.m_AnalyticsMgr.AchieveStar(level, achieved);
        if (sky.IsAchieved() || sky.IsNextAchieved())
            yield return Wait.For(ConstellationFinishedAnimation());
        else
        {
            OfferDeal(achievedCache);
            MapStars?.AchieveStar();
            yield return Wait.For(LightDiamond());
        }
        state = State.WaitForDeal;
        animating = false;
    }

    /// <summary>The show ends with the cave if that is hidden meanwhile; the diamond is lit all the same.</summary>
    IEnumerator<Wait?> LightDiamond()
    {
        yield return Wait.For(Cave.Run(Cave.AnimateAchieveDiamond()));
        if (Cave.constellation!.Achieved != achievedCache)
            Cave.constellation.UpdateState(achievedCache, animate: false);
    }

    IEnumerator<Wait?> ConstellationFinishedAnimation()
    {
        Root.MapMusicManager?.shutDownMusic = true;
        ButGoToMap.SetVisible(false);
        yield return Wait.For(LightDiamond());
        yield return Wait.Seconds(1);

        SetMapBubblesActive(false);
        yield return Wait.For(level == levels.Count - 1 ? Finale() : LevelUp());
        SetMapBubblesActive(true);
        Root.MapMusicManager?.shutDownMusic = false;
        UpdateStateStart(State.WaitForDeal, animated: false);
        Root.Save(true);
    }

    IEnumerator<Wait?> LevelUp()
    {
        UpdateMapStarConstellationsState(Deals.Count);
        UpdateLevel(level + 1, animate: true, updateStarConstellation: false, updateMap: false);
        UpdateStateStart(State.WaitForDeal, animated: false); // the way to the map saves: what the child sees open stays open
        ReachMilestone($"constellation_{level}");
        yield return Wait.Seconds(0.5f);

        while (Root.GetCurrentStage() != StageChoice.Map && Transition.IsPlayingCloudsTransition)
            yield return null;
        if (Root.GetCurrentStage() != StageChoice.Map)
            Transition.GoTo(StageChoice.Map);
        yield return Wait.Seconds(0.5f);
        SoundMgr.PlaySoundOnCam(Sounds.SuperWinEnding, 0.4f);
        yield return Wait.Seconds(1.2f);
        while (Transition.IsPlayingCloudsTransition) // a slow machine
            yield return null;

        NavigateToUnblockedArea(GetMapProgressionLevel(level), Root.GetStage<MapStage>());
        yield return Wait.Seconds(1);
        if (Root.MapProgressionManager is { } map)
            yield return Wait.For(map.UpdateLevel(level));
        UpdateMapStarConstellationsState(0);
    }

    IEnumerator<Wait?> Finale()
    {
        const float lastBars = 2;
        if (!save.gameFinished)
        {
            ReachMilestone($"constellation_{levels.Count}");
            ReachMilestone("finale");
        }
        save.gameFinished = true;
        Cave.Celebrate(true);
        var music = SoundMgr.PlayMusic(Sounds.PartyMusic, volume: 1, loop: false);
        yield return Wait.Seconds((music?.Clip?.Length ?? 0) - lastBars);
        Cave.Celebrate(false);
        yield return Wait.Seconds(lastBars);
        UpdateLevel(animate: true, updateStarConstellation: true, updateMap: true);
    }

    /// <summary>While a diamond is on its way nothing else is seen; then the counters and the price are there as long as the guide is in sight.</summary>
    void UpdateButtonsVisibility()
    {
        if (BkCounterMgr.Inst is not { } counters)
            return;
        if (animating || Cave.animating || state is State.DealAgreed or State.DealAcknowledged)
        {
            ButGoToMap.SetVisible(false);
            if (Array.Exists(counters.m_ACounter, static counter => counter is { m_IsVisible: true }))
                counters.HideAllCounters();
            Cave.UpdateDealBubble(visible: false);
            return;
        }
        if (BkBasket.Inst is { m_IsOpen: true } or { m_IsClosing: true })
            return;

        var (isDone, isInSight) = (IsDiamondCounterDoneAnimating(), Cave.IsCameraInPlayableArea);
        if (isDone && !Root.m_TutoGlobal.KeepsChildInCave)
            ButGoToMap.SetVisible(true);
        if (Cave.deal is { } deal)
            foreach (var model in (ReadOnlySpan<Model>)[Model.Diamond, deal.m_ModelNameCost])
                if (counters.IsCounterVisible(model) != isInSight)
                    counters.SetCounterVisible(model, isInSight);
        Cave.UpdateDealBubble(isInSight && isDone);
    }

    void UpdateBasketButtonVisibility() => BkBasket.Inst?.m_ButtonVisuModeIsVisible = level >= FirstLevelWithModeButton;

    bool IsDiamondCounterDoneAnimating() =>
        BkCounterMgr.Of(Model.Diamond) is var counter && !(counter.GetNb() != achieved && counter.IsBlinking() && counter.IsBouncing());
}
