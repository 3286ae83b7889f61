using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale;

/// <summary>
/// Puts a bubble over every place of the map, and takes the child where it taps.
/// It lies outside the map, since the way into a market ends after the map has gone.
/// </summary>
public sealed class MapBubbleManager : Component
{
    /// <summary>Seconds from the start of the glide to the clouds, and from the clouds to the look at a stall.</summary>
    const float GlideLead = 0.6f, FocusDelay = 0.35f;

    /// <summary>Whether the bubbles are shown and taps lead anywhere.</summary>
    public bool bubblesEnabled = true;

    /// <summary>The one stage that can be entered while the others cannot; the map stands for none.</summary>
    public StageChoice bubbleEnabledException = StageChoice.Map;

    readonly List<MarketBubble> bubbles = [];
    readonly Dictionary<MapSubStage, MarketBubble> subStageBubbleMap = [];
    readonly Dictionary<MarketBubble, MapSubStage> bubbleSubStageMap = [];
    readonly Dictionary<MapShop, MarketBubble> shopBubbleMap = [];
    readonly Dictionary<MarketBubble, MapShop> bubbleShopMap = [];

    MapStage? mapStage;
    MapSubStage? diamondArea;
    Routine? way;

    /// <summary>The deal that the bubble of the cave shows.</summary>
    MarketDeal? currentDiamondDeal;

    public bool BubblesEnabled { get => bubblesEnabled; set => bubblesEnabled = value; }
    public StageChoice BubbleEnabledException { get => bubbleEnabledException; set => bubbleEnabledException = value; }

    static MarketBubbleManager Factory => MarketBubbleManager.Inst!;

    /// <summary>
    /// A pan that ends on a place is no tap on it, not even one that the map has missed: it was over within a frame, or another finger's.
    /// Nor does a tap count under the basket, or when the child is already on its way: the map glides below the finger,
    /// and a double tap would end at another place.
    /// </summary>
    bool TakesTaps => !mapStage!.GetBlockNavigation()
        && TouchableManager.Instance?.CurrentTouchable is not { IsPan: true }
        && way is not { IsRunning: true }
        && BkBasket.Inst?.IsOpenOrAskedToOpen() != true;

    protected override void OnFrame()
    {
        if (mapStage is not { Owner.IsActiveInScene: true })
            return;
        UpdateBubbleDiamond();
        UpdateMapShopBubbles();
        UpdateBubblesEnabled();
    }

    // After the zoom of this frame.
    protected override void OnLateFrame()
    {
        if (mapStage is { Owner.IsActiveInScene: true })
            UpdateBubblesScale();
    }

    public void Register(MapStage? mapStage)
    {
        this.mapStage = mapStage;
        diamondArea = mapStage?.GetSubStage(StageChoice.Diamond);
        foreach (var area in mapStage?.SubStages ?? [])
        {
            if (area.BubbleContainer != null)
            {
                CreateSubStageBubble(area);
                area.Get<Touchable>()!.OnTouchUpEvent += OnSubStageTouchUp;
            }
            else if (area.StageChoice == StageChoice.Bee)
                area.Get<Touchable>()!.OnTouchUpEvent += OnBeeSubStageClicked;
            foreach (var shop in area.Shops)
                if (CreateMapShopBubble(shop) != null)
                    shop.OnClicked += OnShopClicked;
        }
    }

    /// <summary>The bubble that leads to a stage.</summary>
    public MarketBubble? GetBubble(StageChoice stage) =>
        subStageBubbleMap.LastOrDefault(pair => pair.Key.StageChoice == stage).Value ?? shopBubbleMap.FirstOrDefault(pair => pair.Key.Stage == stage).Value;

    public static MarketShop? GetShop(MapShop shop) => MarketShopManager.Instance.GetShop(shop.Stage);

    public MarketBubble CreateSubStageBubble(MapSubStage area)
    {
        var bubble = area != diamondArea ? Factory.CreateBubbleMap(area.BubbleIcon, null)
            : currentDiamondDeal is { } deal ? Factory.CreateBubbleMapDiamond(deal.m_Cost, (IconEnum)deal.m_IconCost, (IconEnum)deal.m_IconGain, null)
            : Factory.CreateBubbleMapDiamond(5, IconEnum.Apple, IconEnum.Diamond6, null);
        bubble.SetColor1(ModelBank.GetModel(area == diamondArea ? currentDiamondDeal?.m_ModelNameCost ?? Model.Apple : area.Model).GetColor());
        Hang(bubble, area, area.BubbleContainer!, subStageBubbleMap, bubbleSubStageMap);
        bubble.OnTouchUpEvent += OnSubStageBubbleTouchUp;
        // The hint comes and goes with the bubble: it never points at a cave that cannot be entered.
        if (area == diamondArea)
            TutoManager.Instance?.GetTuto<TutoClickCavern>()?.SetTarget(bubble.m_Icon1!);
        return bubble;
    }

    public MarketBubble? CreateMapShopBubble(MapShop shop)
    {
        if (shop.BubbleContainer == null)
            return null;
        var bubble = shop.IsBeingBuilt
            ? Factory.CreateBubbleMapShop(IconEnum.Stone, IconEnum.Excavator, null)
            : Factory.CreateBubbleMapShop(shop.Icon, shop.GetIcon2(), null);
        Hang(bubble, shop, shop.BubbleContainer, shopBubbleMap, bubbleShopMap);
        bubble.OnTouchUpEvent += _ => OnShopBubbleClicked(bubble);
        return bubble;
    }

    /// <summary>Puts a bubble over a place, instead of the one that was there.</summary>
    void Hang<T>(MarketBubble bubble, T place, SceneObject container, Dictionary<T, MarketBubble> bubbleOf, Dictionary<MarketBubble, T> placeOf) where T : notnull
    {
        if (bubbleOf.Remove(place, out var old))
        {
            placeOf.Remove(old);
            bubbles.Remove(old);
            old.Owner.DestroyNow();
        }
        (bubbleOf[place], placeOf[bubble]) = (bubble, place);
        bubbles.Add(bubble);
        (bubble.m_BlockLevitator, bubble.m_BubbleAlwaysOnScreen) = (true, false);
        bubble.Owner.SetParent(container, Keep.Nothing);
    }

    bool IsEnabled(StageChoice stage) => bubblesEnabled || stage == bubbleEnabledException;

    void UpdateBubblesEnabled()
    {
        foreach (var (area, bubble) in subStageBubbleMap)
            bubble.Owner.Active = IsEnabled(area.StageChoice);
        foreach (var (shop, bubble) in shopBubbleMap)
            bubble.Owner.Active = IsEnabled(shop.Stage);
    }

    /// <summary>The bubble of the cave shows the price of the next diamond, and bobs once the child can pay it.</summary>
    void UpdateBubbleDiamond()
    {
        if (diamondArea == null || Core.ScTreasure.Inst?.GetStage<DiamondStage>() is not { deal: { } deal } cave)
            return;
        if (deal != currentDiamondDeal)
        {
            currentDiamondDeal = deal;
            CreateSubStageBubble(diamondArea);
        }
        subStageBubbleMap[diamondArea].m_BlockLevitator = !cave.BubbleDealPossible();
    }

    void UpdateMapShopBubbles()
    {
        foreach (var shop in mapStage!.shops)
            if (shopBubbleMap.TryGetValue(shop, out var bubble) && shop.IsBeingBuilt != (bubble.IconEnum2 == IconEnum.Excavator))
                CreateMapShopBubble(shop);
    }

    /// <summary>Bubbles keep their size on the screen at every zoom, and tell what the child owns.</summary>
    void UpdateBubblesScale()
    {
        var scaleFactor = mapStage!.GetCurrentScaleFactor();
        foreach (var bubble in bubbles)
            bubble.Owner.LocalScale = new(1 / scaleFactor, 1 / scaleFactor, 1);
        foreach (var (area, bubble) in subStageBubbleMap)
            if (area.Model is not (Model.Diamond or Model.MaxModel))
                bubble.SetInt1(BkCounterMgr.Inst?.GetNbItem(area.Model) ?? 0);
    }

    // The release counts, not only a clean click: the map itself tells a pan from a tap that has slipped.
    void OnSubStageTouchUp(Touchable area) => OnSubStageClicked(area);

    public void OnSubStageClicked(Touchable area) => OnSubStageBubbleClicked(subStageBubbleMap[area.Get<MapSubStage>()!]);
    void OnSubStageBubbleTouchUp(Touchable bubble) => OnSubStageBubbleClicked((MarketBubble)bubble);
    void OnShopClicked(MapShop shop) => OnShopBubbleClicked(shopBubbleMap[shop]);

    void OnSubStageBubbleClicked(MarketBubble bubble)
    {
        var stage = bubbleSubStageMap[bubble].StageChoice;
        if (TakeTap(bubble))
            NavigateToSubStage(stage, stage, focus: default, force: false);
    }

    void OnShopBubbleClicked(MarketBubble bubble)
    {
        var shop = bubbleShopMap[bubble];
        if (TakeTap(bubble))
            NavigateToSubStage(shop.Stage, shop.GetMapSubStage()!.StageChoice, shop.FocusInStage, force: false);
    }

    void OnBeeSubStageClicked(Touchable area)
    {
        if (TakesTaps)
            StirBees();
    }

    bool TakeTap(MarketBubble bubble)
    {
        if (TakesTaps)
            bubble.Owner.GetBelow<Animator>()?.SetTrigger("DoClic");
        return TakesTaps;
    }

    /// <summary>Lets the map glide to an area and enters a stage from there. A focus other than zero is where the camera goes in it.</summary>
    public void NavigateToSubStage(StageChoice stage, StageChoice area, Vector3 focus, bool force)
    {
        if (!force && !IsEnabled(stage))
        {
            Log.Info("Bubbles are unabled");
            return;
        }
        StopRoutines();
        way = Run(NavigateToSubStageAnimation(stage, area, focus));
    }

    IEnumerator<Wait?> NavigateToSubStageAnimation(StageChoice stage, StageChoice area, Vector3 focus)
    {
        if (mapStage!.StageChoice != area)
        {
            yield return Wait.EndOfFrame;
            mapStage.StageChoice = area;
            do
                yield return Wait.EndOfFrame;
            while (mapStage.IsAboutToGlide);
            yield return Wait.Seconds(GlideLead);
        }
        while (Transition.IsPlayingCloudsTransition) // those that brought the child here
            yield return null;

        var root = Core.ScTreasure.Inst!;
        if (stage == StageChoice.Bee)
            StirBees();
        // Meanwhile the child may have opened the basket.
        if (root.GetStage(stage) is null or MapStage || root.m_CurrentStage != mapStage || BkBasket.Inst?.IsOpenOrAskedToOpen() == true)
            yield break;
        if (focus != default) // so that the clouds wait for the pictures of this stall
            root.GetStage(stage)!.m_CameraPosition = focus;
        Transition.GoTo(stage);
        if (ResourceOf(stage) is { } resource)
            BkBasket.Inst?.SetCurrentModel(resource);
        if (focus == default)
            yield break;

        // Entering a stage places the camera too: on a slow machine that comes later than the delay.
        yield return Wait.Seconds(FocusDelay);
        while (root.GetCurrentStage() != stage && Transition.IsPlayingCloudsTransition)
            yield return null;
        if (root.GetCurrentStage() == stage)
            Stage.Focus(focus);
    }

    static Model? ResourceOf(StageChoice stage) => stage switch
    {
        StageChoice.Apple => Model.Apple,
        StageChoice.Fish => Model.Fish,
        StageChoice.Stone => Model.Stone,
        StageChoice.Gold => Model.Gold,
        _ => null,
    };

    void StirBees()
    {
        mapStage!.GetSubStage(StageChoice.Bee)?.Owner.Child("Stage/Bees").Get<ParticleSystem>()!.Play();
        SoundMgr.PlaySoundOnCam(Sounds.BeesFizz, 0.4f);
    }
}
