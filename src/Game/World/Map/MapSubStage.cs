using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale;

/// <summary>An area of the map and the door to one stage: hidden in fog behind a gate until the child has earned it.</summary>
public class MapSubStage : Component
{
    public enum MapSubStageState { Closed, Open }

    const float AppearSeconds = 2;

    public required ScTreasure.StageChoice stageChoice;

    /// <summary>The picture of its bubble, and the resource that the bubble counts.</summary>
    public IconEnum bubbleIcon;
    public Model model = Model.MaxModel;

    /// <summary>Whether the next change of its state is played.</summary>
    public bool animationsEnabled;

    /// <summary>What is seen of it while it is open.</summary>
    public SceneObject stage = null!;
    public Sprite? background, foreground;
    public SceneObject? bubbleContainer;
    public MapGate? gate;
    public List<MapShop> shops = [];

    MapSubStageState state, stateOld;
    bool appearing;

    public ScTreasure.StageChoice StageChoice => stageChoice;
    public IconEnum BubbleIcon => bubbleIcon;
    public Model Model => model;
    public SceneObject? BubbleContainer => bubbleContainer;
    public List<MapShop> Shops => shops;
    public MapGate? Gate => gate;
    public bool IsAnimating => appearing;

    /// <summary>A new state shows in the next frame.</summary>
    public MapSubStageState State { get => state; set => state = value; }

    protected override void OnCreated()
    {
        stage = Owner.Child("Stage");
        (background, foreground) = (stage.Find("Background")?.Get<Sprite>(), stage.Find("Foreground")?.Get<Sprite>());
        bubbleContainer = Owner.Find("BubbleContainer");
        shops = Owner.GetAllBelow<MapShop>(includeInactive: true);
        gate = Owner.GetBelow<MapGate>(includeInactive: true);
        gate?.OnClicked += OnDoorClicked;
    }

    // The child left while it faded in.
    protected override void OnEnabled()
    {
        if (appearing)
            Appear();
    }

    protected override void OnStarted() => UpdateState(animate: false);

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState(animationsEnabled);
        foreach (var shop in shops)
            shop.FollowMarket();
    }

    public virtual void OnEnterMap() { }

    public MapShop? GetShop(MarketDeal.Dealer dealer) => shops.Find(shop => shop.Dealer == dealer);

    public void UpdateState(bool animate) => UpdateState(state, animate);

    /// <summary>Plays the change, and ends when all of the area is seen.</summary>
    public IEnumerator<Wait?> UpdateState(MapSubStageState state)
    {
        UpdateState(state, animate: true);
        while (appearing)
            yield return null;
    }

    public void UpdateState(MapSubStageState state, bool animate)
    {
        this.state = stateOld = state;
        var isOpen = state == MapSubStageState.Open;
        stage.Active = Get<Collider>()!.Enabled = isOpen;
        bubbleContainer?.Active = isOpen;
        if (gate == null)
            return;

        gate.animationEnabled = animate;
        gate.State = isOpen ? MapGate.GateState.Closed : MapGate.GateState.Normal;
        if (!isOpen)
            gate.Owner.Active = true;
        else if (animate)
            Run(AppearAnimation());
        else
            Appear();
    }

    public void Appear()
    {
        SetAlpha(stage.GetAllBelow<Sprite>(includeInactive: true), 1);
        appearing = false;
    }

    public IEnumerator<Wait?> AppearAnimation()
    {
        appearing = true;
        var sprites = stage.GetAllBelow<Sprite>(includeInactive: true);
        for (var elapsed = 0f; elapsed < AppearSeconds && appearing; elapsed += Clock.Delta)
        {
            SetAlpha(sprites, elapsed / AppearSeconds);
            yield return null;
        }
        Appear();
    }

    /// <summary>Testers open a gate with two taps.</summary>
    public void OnDoorClicked(MapGate gate)
    {
        if (ScTreasure.Inst is not { IsModeEditorOrVexo: true })
            return;
        if (gate.State == MapGate.GateState.Normal)
            gate.State = MapGate.GateState.Shine;
        else
            state = MapSubStageState.Open;
    }

    static void SetAlpha(List<Sprite> sprites, float alpha)
    {
        foreach (var sprite in sprites)
            sprite.Alpha = alpha;
    }
}
