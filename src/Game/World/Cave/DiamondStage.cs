using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The cave in which diamonds are bought and shine. The progression tells it which constellation to show and which price to ask.</summary>
public sealed partial class DiamondStage : Stage
{
    const float UsualSize = Camera.UsualHalfHeight, NearSize = 4;

    /// <summary>Where the train sets out.</summary>
    public static readonly Vector3 Station = new(1, 0, -20);

    /// <summary>The camera before the constellation, and the place from which on it is too far away for a deal.</summary>
    public Vector3 animationCameraTargetPosition = new(-3.74f, 0.06f, -20), animationCameraBubbleTargetPosition = new(-1.7f, 0.06f, -20);
    public float animationOrthographicSize = 3.8f, animationZoomInDuration = 2.5f, animationZoomOutDuration = 4;

    public List<DiamondConstellation> constellations = [];
    public DiamondConstellation? constellation;

    /// <summary>The guide of the cave, who takes the payment.</summary>
    public DiamondAubergine aubergine = null!;
    public SceneObject m_GOTheEnd = null!;

    public MarketDeal? deal;

    /// <summary>A show is running: the ladder and the guide take no taps.</summary>
    public bool animating;

    /// <summary>Another constellation is shown only when the child comes in again.</summary>
    public bool waitForEnterStage;

    readonly DiamondDealManager dealManager = new();
    DiamondConstellation? constellationOld;
    Animator decor = null!;
    ParallaxBackground background = null!;
    Vector3 cameraPositionOnLeavingStage = Station;

    /// <summary>Frames after entering in which the camera is still held at its place.</summary>
    int setCamera = 2;
    bool isRiding, isBubbleWanted;

    /// <summary>The price, until the child taps it.</summary>
    public MarketBubble? BubbleDeal { get; set; }

    public DiamondAubergine Aubergine => aubergine;
    public Vector3 AnimationCameraBubbleTargetPosition => animationCameraBubbleTargetPosition;
    public bool IsCameraInPlayableArea => Camera.Main.Owner.LocalPosition.X < animationCameraBubbleTargetPosition.X;
    public bool IsZoomed => Camera.Main.HalfHeight == animationOrthographicSize;

    static bool IsGameFinished => DiamondProgressionManager.Inst is { save.gameFinished: true };

    protected override void OnStarted()
    {
        base.OnStarted();
        constellations = Owner.GetAllBelow<DiamondConstellation>(includeInactive: true);
        constellation = constellations[0];
        decor = Owner.Child("DiamondDecor").Get<Animator>()!;
        m_GOTheEnd = decor.Owner.Child("TheEnd");
        aubergine = Owner.GetBelow<DiamondAubergine>()!;
        background = Owner.GetBelow<ParallaxBackground>()!;

        decor.Owner.Child("Ladder").Get<Touchable>()!.OnTouchUpEvent += OnLadderClicked;
        aubergine.Get<Touchable>()!.OnTouchUpEvent += BubbleDealClickedFromAubergine;
        foreach (var touchable in aubergine.Owner.GetAllBelow<Touchable>(includeInactive: true))
            touchable.OnTouchDownEvent += OnNewDiamondTouched;
    }

    public override void LogicStart() => DiamondCounter.Dress();

    public override void ManualUpdate()
    {
        UpdateCamera();
        if (constellation == constellationOld || waitForEnterStage)
            return;
        if (animating)
            waitForEnterStage = true;
        else
            UpdateConstellation();
    }

    // Its routines end here, and none of them may leave the cave dead.
    protected override void OnDisabled()
    {
        animating = isRiding = isLighting = false;
        if (background is not { IsAlive: true })
            return;
        AllowDragging(true);
        aubergine.State = DiamondAubergineState.Idle;
    }

    public override void EnterStage()
    {
        var comesByTrain = cameraPositionOnLeavingStage.X > 0;
        m_CameraPosition = cameraPositionOnLeavingStage = comesByTrain ? Station : cameraPositionOnLeavingStage;
        base.EnterStage();
        setCamera = 2;
        UpdateConstellation();
        waitForEnterStage = false;
        if (comesByTrain)
        {
            BeginRide();
            SoundMgr.PlaySoundOnCam(Sounds.CaveMoveTrain, 0.8f, time: 2.4f);
            decor.SetTrigger("GoToChest");
        }
        else if (!IsCameraInPlayableArea) // from here the child would see no price, and not know what to do
            Run(FocusAnimation(0));
        BkCounterMgr.Inst?.HideAllCounters();
        ShowEnd(IsGameFinished);
        if (dealAcknowledged != null) // paid for, and never brought to its place
            GenerateNewDiamond(dealAcknowledged);
    }

    public override void LeaveStage(StageChoice next)
    {
        cameraPositionOnLeavingStage = Camera.Main.Owner.Position;
        Camera.Main.HalfHeight = UsualSize;
        BkCounterMgr.Inst?.SetCounterVisible(Model.Diamond, false);
    }

    public bool GetAnimating() => animating;
    public bool SetAnimating(bool flag) => animating = flag;
    public void ShowEnd(bool show) => m_GOTheEnd.Active = show;

    /// <summary>Begins or ends the feast of the finished game.</summary>
    public void Celebrate(bool on)
    {
        decor.SetBool("launch", on);
        aubergine.State = on ? DiamondAubergineState.VeryHappy : DiamondAubergineState.IdleFrontal;
        UpdateStarConstellations();
    }

    // The constellations.

    public DiamondConstellation? GetConstellation() => constellation;
    public DiamondConstellation? GetConstellation(int diamondCount) => constellations.Find(one => one.diamonds.Count == diamondCount);

    public DiamondConstellation? SetCurrentConstellation(DiamondConstellation? constellation, bool waitForEnterStage)
    {
        this.waitForEnterStage = waitForEnterStage;
        return this.constellation = constellation;
    }

    public void UpdateConstellation(DiamondConstellation constellation)
    {
        this.constellation = constellation;
        UpdateConstellation();
    }

    public void UpdateConstellation()
    {
        if (constellationOld != constellation)
            constellationOld?.Owner.Active = false;
        constellation?.Owner.Active = true;
        UpdateDiamondCounter();
        UpdateStarConstellations();
        constellationOld = constellation;
    }

    public void UpdateDiamondCounter()
    {
        if (constellation != null)
            DiamondCounter.Show(constellation);
    }

    /// <summary>Each finished level has left its stars under the vault, and a gem in the guide's chest.</summary>
    public void UpdateStarConstellations()
    {
        foreach (var stars in Owner.GetAllBelow<StarConstellation>(includeInactive: true))
            stars.Owner.Active = decor.Owner.Child($"Lookout/Gem{stars.Stars.Count}").Active = IsGameFinished || constellation?.diamonds.Count < stars.Stars.Count;
    }

    // The price.

    public MarketDeal? GetDeal() => deal;

    public MarketDeal SetDeal(MarketDeal deal)
    {
        this.deal = deal;
        deal.dealManager = dealManager;
        BubbleDeal?.Owner.DestroyNow();
        BubbleDeal = MarketBubbleManager.Inst!.CreateBubbleIntIconIcon(deal.m_Cost, deal.m_ModelNameCost, (MarketBubbleManager.IconEnum)deal.m_IconGain, BubbleDealClicked);
        BubbleDeal.m_BubbleAlwaysOnScreen = false;
        BubbleDeal.m_TextBull!.Get<Sprite>()!.Picture = "map/bubble-int-icon-icon-down"; // it floats right above his head
        BubbleDeal.Owner.SetParent(aubergine.BubbleContainer, Keep.Nothing);
        return deal;
    }

    public bool BubbleDealPossible() => deal != null && BkCounterMgr.Inst?.GetNbItem(deal.m_ModelNameCost) >= deal.m_Cost;

    public void UpdateDealBubble(bool visible)
    {
        isBubbleWanted = visible;
        UpdateDealBubble();
    }

    void UpdateDealBubble()
    {
        BubbleDeal?.SetDealPossible(BubbleDealPossible());
        BubbleDeal?.Owner.Active = isBubbleWanted && constellation == constellationOld && !animating;
    }

    void BubbleDealClickedFromAubergine(Touchable guide)
    {
        if (guide.IsTap)
            BubbleDealClicked();
    }

    void BubbleDealClicked()
    {
        var basket = BkBasket.Inst!;
        // The basket cannot be left, and a price above what is held could never be finished.
        if (BubbleDeal is not { Owner.IsActiveInScene: true } || !BubbleDealPossible() || animating || basket.IsOpenOrAskedToOpen())
            return;
        basket.OpenToPay(deal!, BasketSoClosed);
        BubbleDeal.Owner.Destroy();
        BubbleDeal = null;
    }

    void BasketSoClosed()
    {
        BkCounterMgr.Inst!.SetCounterVisible(Model.Coin, true);
        if (deal != null && DiamondProgressionManager.Inst is not { animating: true })
            BkCounterMgr.Inst.SetCounterVisible(deal.m_ModelNameCost, true);
    }

    void OnLadderClicked(Touchable ladder)
    {
        if (!ladder.IsPan && !animating && ButGoToMap.IsVisible)
            Transition.GoTo(StageChoice.Map);
    }

    // The camera.

    /// <summary>Whether the child may move along the cave; a slide that is under way stops with it.</summary>
    public void AllowDragging(bool allowed)
    {
        background.m_MoveOnX = allowed;
        if (!allowed)
            background.m_Speed = default;
    }

    internal void BeginRide()
    {
        animating = isRiding = true;
        AllowDragging(false);
    }

    internal void EndRide()
    {
        animating = isRiding = false;
        AllowDragging(true);
    }

    void UpdateCamera()
    {
        if (setCamera == 0)
            return;
        setCamera--;
        Focus(cameraPositionOnLeavingStage);
    }

    /// <summary>Takes the camera to the constellation; 0 seconds stand for the usual time.</summary>
    public IEnumerator<Wait?> FocusAnimation(float duration) => MoveCamera(duration, zooms: false);

    public IEnumerator<Wait?> ZoomInAnimation(float duration) => MoveCamera(duration, zooms: true);

    IEnumerator<Wait?> MoveCamera(float duration, bool zooms)
    {
        duration = duration == 0 ? animationZoomInDuration : duration;
        var cameraAnimationStartPosition = Camera.Main.Owner.LocalPosition;
        AllowDragging(false);
        for (var elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            Focus(Vector3.Lerp(cameraAnimationStartPosition, animationCameraTargetPosition, Interpol(Equations.ExpoEaseOut, elapsed, 0, 1, duration)));
            if (zooms)
                Camera.Main.HalfHeight = Interpol(Equations.BackEaseOut, elapsed, UsualSize, NearSize - UsualSize, animationZoomInDuration);
            yield return null;
        }
        AllowDragging(true);
    }

    public IEnumerator<Wait?> ZoomOutAnimation()
    {
        var start = Camera.Main.HalfHeight; // a little nearer than wanted, where the zoom swung to
        AllowDragging(false);
        for (var elapsed = 0f; elapsed < animationZoomOutDuration; elapsed += Clock.Delta)
        {
            Camera.Main.HalfHeight = Interpol(Equations.SineEaseOut, elapsed, start, UsualSize - start, animationZoomOutDuration);
            yield return null;
        }
        Camera.Main.HalfHeight = UsualSize;
        AllowDragging(true);
    }
}
