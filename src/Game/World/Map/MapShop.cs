using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale;

/// <summary>The map's picture of a dealer's stall: a building site until the stall has been opened in its market.</summary>
public sealed class MapShop : Component
{
    public enum ShopState { Open, Closed }

    public delegate void MapShopEvent(MapShop shop);

    public event MapShopEvent? OnClicked;

    public required MarketDeal.Dealer dealer;

    /// <summary>The market in which the stall stands, and where the camera shows it there.</summary>
    public required ScTreasure.StageChoice stage;
    public Vector3 focusInStage;

    /// <summary>What the dealer takes and what he gives.</summary>
    public IconEnum icon1, icon2;

    public required Sprite built, inProgress;
    public required Touchable touchable;
    public SceneObject? bubbleContainer;

    IconEnum icon1Old, icon2Old;
    ShopState state = ShopState.Closed, stateOld;

    public SceneObject? BubbleContainer => bubbleContainer;
    public ScTreasure.StageChoice Stage => stage;
    public Vector3 FocusInStage => focusInStage;
    public IconEnum Icon { get => icon1; set => icon1 = value; }
    public MarketDeal.Dealer Dealer { get => dealer; set => dealer = value; }
    public ShopState State { get => state; set => state = value; }

    /// <summary>Its market has the stall, but nobody trades there yet.</summary>
    public bool IsBeingBuilt => MarketShopManager.Instance.GetShop(dealer) is { m_Logic.m_State: not GeneratorBase.State.Opened };

    protected override void OnCreated()
    {
        (icon1Old, icon2Old) = (icon1, icon2);
        touchable.m_TouchUp = () => OnClicked?.Invoke(this);
    }

    protected override void OnEnabled() => UpdateState();

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState();
        if (icon1 != icon1Old || icon2 != icon2Old)
            UpdateIcon();
    }

    public IconEnum GetIcon2() => icon2;
    public MapSubStage? GetMapSubStage() => Owner.GetAbove<MapSubStage>();

    /// <summary>The first thing of this name at any depth below it.</summary>
    public SceneObject? FindChild(string name, bool includeInactive) => Below(Owner).FirstOrDefault(thing => thing.Name == name && (includeInactive || thing.IsActiveInScene));

    /// <summary>Looks as the real stall does; without one it stays as it is.</summary>
    public void FollowMarket()
    {
        if (MarketShopManager.Instance.GetShop(dealer) != null)
            UpdateState(IsBeingBuilt ? ShopState.Closed : ShopState.Open);
    }

    public void UpdateState(ShopState state)
    {
        this.state = state;
        UpdateState();
    }

    public void UpdateState()
    {
        built.Owner.Active = state == ShopState.Open;
        inProgress.Owner.Active = state == ShopState.Closed;
        stateOld = state;
    }

    public void UpdateIcon()
    {
        if (bubbleContainer?.GetBelow<MarketBubble>() is not { } bubble)
            return;
        bubble.SetIcon1(icon1Old = icon1);
        bubble.SetIcon2(icon2Old = icon2);
    }

    static IEnumerable<SceneObject> Below(SceneObject thing) => thing.Children.SelectMany(static child => Below(child).Prepend(child));
}
