using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The map of the world, from which every stage is entered. It fills the screen at every zoom, and glides to the place that it is told.</summary>
public sealed partial class MapStage : Stage
{
    /// <summary>The shape for which the picture is laid out: at scale 1 it fills such a screen exactly.</summary>
    const float originalRatio = 4 / 3f;

    /// <summary>Half the height of the picture, and of the camera's view while the map is shown.</summary>
    const float HalfHeight = 5;

    /// <summary>How far above the middle an area is shown at 16:9. Any higher, its bubble would leave the screen.</summary>
    const float HighestLift = HalfHeight / 3;

    const float ZoomStep = 0.2f, ZoomSeconds = 0.5f, GlideSeconds = 0.8f;

    /// <summary>Seconds for which a glide waits at most for the pictures to which it leads.</summary>
    const float Patience = 1;

    public List<MapShop> shops = [];
    public List<MapSubStage> subStages = [];

    /// <summary>Carries the whole picture: panning moves it, zooming scales it.</summary>
    public SceneObject container = null!;

    /// <summary>The zoom that is wanted, the one that was last set out for, and the one in effect.</summary>
    public float zoomFactor = 1.8f, zoomFactorOld = 1, zoomFactorAnimated = 1;
    public float zoomFactorMin = 1, zoomFactorMax = 2.5f;

    /// <summary>The stage that the map is centred on; another value makes it glide there.</summary>
    public StageChoice stageChoice = StageChoice.Apple;

    /// <summary>Without it the map neither pans, nor zooms, nor follows its choice.</summary>
    public bool navigationEnabled = true;

    StageChoice stageChoiceOld = StageChoice.None;
    float ratio, ratioOld, aspectScaleFactor = 1, offsetY;
    Routine? zoomRoutine, focusRoutine;

    public List<MapSubStage> SubStages => subStages;
    public float ZoomFactor => zoomFactor;
    public float ZoomFactorOld => zoomFactorOld;
    public float ZoomFactorMin => zoomFactorMin;
    public float ZoomFactorMax => zoomFactorMax;
    public float ZoomFactorAnimated => zoomFactorAnimated;
    public bool NavigationEnabled { get => navigationEnabled; set => navigationEnabled = value; }
    public StageChoice StageChoice { get => stageChoice; set => stageChoice = value; }

    /// <summary>A glide has been asked for, and waits for the pictures to which it leads.</summary>
    public bool IsAboutToGlide { get; private set; }

    protected override void OnStarted()
    {
        base.OnStarted();
        shops = Owner.GetAllBelow<MapShop>(includeInactive: true);
        subStages = Owner.GetAllBelow<MapSubStage>(includeInactive: true);
        container = Owner.Child("Container");
        Initialize();
    }

    public override void ManualUpdate()
    {
        if (GetCurrentRatio() != ratioOld)
            Resize();
        if (!navigationEnabled)
            return;

        if (!IsCoveredByBasket)
            zoomFactor = Math.Clamp(zoomFactor + ZoomStep * World.Input.Wheel, zoomFactorMin, zoomFactorMax);
        if (zoomFactor != zoomFactorOld)
        {
            zoomRoutine?.Stop();
            zoomRoutine = Run(Zoom(zoomFactorAnimated, zoomFactor, ZoomSeconds));
        }
        if (stageChoice != stageChoiceOld)
            Glide(stageChoice, GlideSeconds);
    }

    // Routines end with the stage: whatever was under way is there at once.
    protected override void OnDisabled()
    {
        StopPanning();
        if (zoomRoutine != null)
            Initialize();
        if (focusRoutine != null)
            Focus(stageChoice);
    }

    public override void EnterStage()
    {
        base.EnterStage();
        if (GetCurrentRatio() != ratioOld) // in a window of another shape the door lies elsewhere
            Focus(stageChoice);
        foreach (var area in subStages)
            area.OnEnterMap();
    }

    public void Initialize()
    {
        zoomRoutine?.Stop();
        zoomRoutine = null;
        zoomFactorOld = zoomFactorAnimated = zoomFactor;
        Resize();
    }

    /// <summary>Fits the picture to the shape of the window and to the zoom.</summary>
    public void Resize()
    {
        ratioOld = ratio = GetCurrentRatio();
        aspectScaleFactor = ratio / originalRatio;
        offsetY = HalfHeight * aspectScaleFactor - HalfHeight;
        container.LocalScale = new(GetCurrentScaleFactor());
        container.LocalPosition = ClampPosition(container.LocalPosition);
    }

    public MapSubStage? GetSubStage(StageChoice choice) => subStages.Find(area => area.StageChoice == choice);
    public MapShop? GetShop(MarketDeal.Dealer dealer) => shops.Find(shop => shop.Dealer == dealer);

    /// <summary>The area in which a dealer's stall stands.</summary>
    public StageChoice GetShopStage(MarketDeal.Dealer dealer) => GetShop(dealer)?.GetMapSubStage()?.StageChoice ?? StageChoice.Map;

    public float GetCurrentRatio() => World.Screen.Shape;
    public float GetCurrentScaleFactor() => zoomFactorAnimated * aspectScaleFactor;

    // How far the picture may be moved before its edge would show.
    public float GetMaxX() => HalfHeight * ratio * (zoomFactorAnimated - 1);
    public float GetMaxY() => Math.Max(0, HalfHeight * GetCurrentScaleFactor() - HalfHeight);
    public float GetMinX() => -GetMaxX();
    public float GetMinY() => -GetMaxY();

    public bool ClampX(Vector3 position) => Math.Abs(position.X) > GetMaxX();
    public bool ClampY(Vector3 position) => Math.Abs(position.Y) > GetMaxY();

    public Vector3 ClampPosition(Vector3 position) => new(
        ClampX(position) ? MathF.CopySign(GetMaxX(), position.X) : position.X,
        ClampY(position) ? MathF.CopySign(GetMaxY(), position.Y) : position.Y,
        position.Z);

    public bool CanFocus(StageChoice choice) => choice == StageChoice.Map || GetSubStage(choice) != null;

    /// <summary>Shows the door of a stage at once.</summary>
    public void Focus(StageChoice choice)
    {
        StopGliding();
        stageChoice = stageChoiceOld = choice;
        Resize(); // the window may have changed while the map was hidden
        if (CanFocus(choice))
            container.LocalPosition = PlaceFor(GetSubStage(choice));
        else
            Log.Info($"The map has no door of {choice} to show.");
    }

    /// <summary>Lets the map glide to the door of a stage, in place of any glide before. Where nobody would see that, it is there at once.</summary>
    public void Glide(StageChoice choice, float duration)
    {
        StopGliding();
        if (CanFocus(choice) && Owner.IsActiveInScene)
            focusRoutine = Run(Focus(choice, duration));
        else
            Focus(choice);
    }

    public IEnumerator<Wait?> Focus(StageChoice choice, float duration)
    {
        stageChoice = stageChoiceOld = choice;
        var area = GetSubStage(choice);
        for (var waited = 0f; IsAboutToGlide = waited < Patience && !HasPicturesFor(PlaceFor(area) - container.LocalPosition); waited += Clock.Delta)
            yield return null;
        var origin = container.LocalPosition;
        for (var elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            var share = Interpol(Equations.CircEaseOut, Math.Min(elapsed, duration), 0, 1, duration);
            container.LocalPosition = ClampPosition(Vector3.Lerp(origin, PlaceFor(area), share)); // the child may zoom meanwhile
            yield return null;
        }
        focusRoutine = null;
    }

    // Both are asked for at once. Halfway the corners show what neither its beginning nor its end does.
    bool HasPicturesFor(Vector3 way) => World.Pictures.AreReadyFor(way / 2, container) & World.Pictures.AreReadyFor(way, container);

    public IEnumerator<Wait?> Zoom(float from, float to, float duration)
    {
        zoomFactorOld = zoomFactor;
        for (var elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            World.Pictures.Zooming();
            zoomFactorAnimated = float.Lerp(from, to, Math.Min(elapsed / duration, 1));
            Resize();
            yield return null;
        }
        zoomFactor = zoomFactorAnimated = to;
        zoomRoutine = null;
    }

    void StopGliding()
    {
        focusRoutine?.Stop();
        focusRoutine = null;
        IsAboutToGlide = false;
        slowingDownVelocity = default;
    }

    /// <summary>Where the picture lies while it shows an area; without one, the middle of the island.</summary>
    Vector3 PlaceFor(MapSubStage? area)
    {
        var place = (area?.Owner.LocalPosition ?? default) * GetCurrentScaleFactor();
        var lift = area == null ? offsetY : Math.Min(offsetY, HighestLift);
        return ClampPosition(new(-place.X, lift - place.Y, 0));
    }
}
