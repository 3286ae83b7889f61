using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketBubbleManager;
using static Quillfen.Tallyvale.Tests.Child;
using Dealer = Quillfen.Tallyvale.MarketDeal.Dealer;

namespace Quillfen.Tallyvale.Tests;

public sealed class MapTests : IDisposable
{
    readonly Child child = At(level: 5, achieved: 0, (Model.Apple, 137));

    public void Dispose() => child.Dispose();

    HeadlessGame Game => child.Game;
    static ScTreasure Root => ScTreasure.Inst!;
    static MapBubbleManager Bubbles => Root.MapBubbleManager!;
    static Vector3 Place => Map.container.LocalPosition;

    [Theory]
    [InlineData(960, 720)]
    [InlineData(1280, 720)]
    [InlineData(1680, 720)]
    public void The_land_fills_the_window_in_every_frame_and_the_bubbles_keep_their_size(int width, int height)
    {
        var (land, bubble) = (Map.container.Child("Land").Get<Sprite>()!, Bubbles.GetBubble(StageChoice.Apple)!.Owner);
        Game.World.Screen.Resize(width, height);

        foreach (var (notches, zoom, corner) in new[] { (9, 2.5f, 1), (-1, 2.3f, -1), (-9, 1f, 1), (2, 1.4f, -1) })
        {
            Game.Drag(default, corner * new Vector3(30, 30, 0));
            Game.World.Input.TurnWheel(notches);
            Map.StageChoice = corner > 0 ? StageChoice.Gold : StageChoice.Casino;
            for (var frame = 0; frame < 60; frame++)
            {
                Game.Step();
                var inner = Box.Around(default, Camera.Main.View.Size - new Vector2(0.001f));
                Assert.True(land.Bounds.Contains(inner.Min) && land.Bounds.Contains(inner.Max), $"{land.Bounds} at zoom {Map.ZoomFactorAnimated}");
                Assert.Equal(1, bubble.Scale.X, 0.001);
            }
            Assert.Equal(zoom, Map.ZoomFactorAnimated, 0.001);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_follows_a_pan_slides_on_and_rebounds_and_the_release_is_no_tap(bool withFinger)
    {
        var (start, input) = (Place, Game.World.Input);
        Report(TouchPhase.Began, 640);
        Report(TouchPhase.Moved, 700); // less than a tenth of the height
        Report(TouchPhase.Moved, 720);
        Assert.Equal(start, Place);

        Report(TouchPhase.Moved, 792);
        Assert.Equal(start.X + 1, Place.X, 0.001);
        Report(TouchPhase.Ended, 822);
        Game.RunUntil(static () => Place.X == Map.GetMaxX(), atMost: 1);
        Game.Run(1);

        Assert.InRange(Place.X, start.X + 1, Map.GetMaxX() - 1);
        Assert.Equal(StageChoice.Map, Shown);

        void Report(TouchPhase phase, float x)
        {
            if (withFinger)
                input.ReportTouch(1, phase, new(x, 560));
            else
            {
                input.MoveMouse(new(x, 560));
                (phase == TouchPhase.Ended ? input.ReleaseMouse : (Action)input.PressMouse)();
            }
            Game.Step();
        }
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void A_swipe_that_is_over_within_a_frame_leads_nowhere(int? finger)
    {
        Game.Finger = finger;
        var door = Child.Middle(Map.GetSubStage(StageChoice.Apple)!.Owner);

        Game.Press(door);
        Game.MoveTo(door + 2 * Vector3.UnitX);
        Game.Release();
        Game.Run(2);
        Assert.Equal(StageChoice.Map, Shown);

        Game.Tap(door);
        Game.Run(2);
        Assert.Equal(StageChoice.Apple, Shown);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void A_pan_that_begins_in_the_corner_or_on_a_counter_leads_nowhere(int? finger)
    {
        Game.Finger = finger;
        Game.Run(1); // at once a tap in the corner would pass for one more on the way to the map
        Game.Drag(ButGoToMenu.Inst!.Owner.Position, default);
        Assert.Null(Game.World.Scenes.Find<GOLoader>());

        child.GoTo(StageChoice.Apple);
        var counter = BkCounterMgr.Of(Model.Apple);
        counter.AddNbUnknown(5, 0);
        foreach (var button in (SceneObject[])[ButGoToMap.Inst!.Owner, counter.Owner])
            Game.Drag(button.Position, Camera.Main.Owner.Position);
        Game.Run(2);
        Assert.Equal((StageChoice.Apple, false), (Shown, BkBasket.Inst!.m_IsOpen));
    }

    [Fact]
    public void A_pan_with_two_fingers_leads_nowhere_when_the_second_is_lifted_later()
    {
        var door = Child.Middle(Map.GetSubStage(StageChoice.Apple)!.Owner);

        Game.WithTwoFingers(() => Game.Press(door));
        Game.WithTwoFingers(() => Game.MoveTo(door + 2 * Vector3.UnitX));
        Game.Step();
        Game.WithTwoFingers(() =>
        {
            Game.Release();
            Game.Run(0.5);
        });
        Game.Run(2);

        Assert.Equal(StageChoice.Map, Shown);
    }

    [Fact]
    public void Whoever_taps_on_the_clouds_before_the_game_enters_nothing_behind_them()
    {
        Game.Load(SceneNames.Treasure);
        child.Run.WaitForGame();
        while (Root.StartTransNuage < 0.8f)
        {
            child.Tap(Map.GetSubStage(StageChoice.Apple)!.Owner);
            child.Tap(ButGoToMenu.Inst!.Owner);
        }
        Game.Run(2);

        Assert.Equal((StageChoice.Map, null), (Shown, Game.World.Scenes.Find<GOLoader>()));
    }

    [Fact]
    public void Whoever_taps_on_the_curtain_that_drops_on_the_map_enters_nothing()
    {
        Game.Run(1); // at once a tap in the corner would pass for one more on the way to the map
        child.Tap(ButGoToMenu.Inst!.Owner);

        child.Tap(Map.GetSubStage(StageChoice.Apple)!.Owner);
        Game.Run(1.1);

        Assert.Equal(StageChoice.Map, Shown);
    }

    [Theory]
    [InlineData(0, StageChoice.Map)]
    [InlineData(0.5f, StageChoice.Apple)]
    public void On_the_way_to_the_map_a_tap_counts_as_soon_as_the_map_is_seen(float gone, StageChoice shown)
    {
        child.GoTo(StageChoice.Apple);
        Transition.GoTo(StageChoice.Map);
        Game.RunUntil(() => Shown == StageChoice.Map && Transition.Inst!.m_TransNuage >= gone);

        child.Tap(Map.GetSubStage(StageChoice.Apple)!.Owner);
        Game.Run(4);

        Assert.Equal(shown, Shown);
    }

    [Fact]
    public void On_the_way_to_the_map_a_counter_opens_no_sum_before_the_clouds_have_gone()
    {
        child.GoTo(StageChoice.Apple);
        var counter = BkCounterMgr.Of(Model.Coin);
        counter.AddNbUnknown(5, 0);
        Transition.GoTo(StageChoice.Map);
        Game.RunUntil(() => Shown == StageChoice.Map && Transition.Inst!.m_TransNuage >= 0.5f);

        Game.Tap(counter.Owner);
        Assert.False(BkBasket.Inst!.IsOpenOrAskedToOpen());

        Game.Run(1);
        Game.Tap(counter.Owner);
        Assert.True(BkBasket.Inst.IsOpenOrAskedToOpen());
    }

    [Theory]
    [InlineData(StageChoice.Apple, Model.Apple)]
    [InlineData(StageChoice.Stone, Model.Stone)]
    [InlineData(StageChoice.Fish, Model.Fish)]
    [InlineData(StageChoice.Gold, Model.Gold)]
    public void A_place_leads_into_its_stage_and_the_child_comes_back_before_its_door(StageChoice stage, Model model)
    {
        var area = Map.GetSubStage(stage)!;
        BkBasket.Inst!.SetCurrentModel(Model.Coin);
        child.LookAt(area.Owner);

        child.Tap(area.Owner);
        Game.RunUntil(static () => Transition.IsPlayingCloudsTransition, atMost: 0.7);
        Bubbles.GetBubble(StageChoice.Diamond)!.FireTouchUpEvent(); // an impatient tap through the clouds
        Game.Run(3);
        Assert.Equal((stage, model), (Shown, BkBasket.Inst.GetCurrentModel().m_ModelName));

        Game.World.Screen.Resize(1680, 720);
        Game.Step();
        child.GoTo(StageChoice.Map);
        Assert.True(Camera.Main.View.Contains(Bubbles.GetBubble(stage)!.m_Icon1!.Position.AsVector2()));
    }

    [Fact]
    public void A_double_tap_leads_to_the_place_under_its_first_one_also_after_a_return()
    {
        foreach (var (door, stage) in Map.SubStages.Where(static area => area.BubbleContainer != null).Select(static area => (area.Owner, area.StageChoice))
            .Concat(Map.shops.Select(static shop => (shop.Owner, shop.Stage))))
        {
            child.GoTo(StageChoice.Map);
            child.LookAt(door);
            var place = Child.Middle(door);

            Game.Tap(place);
            Game.Run(0.25);
            Game.Tap(place);
            Game.Run(1);

            Assert.Equal((door, stage), (door, Shown));
        }
    }

    [Fact]
    public void After_a_tap_that_led_nowhere_the_next_one_leads_into_a_stage()
    {
        var (lake, forest) = (Map.GetSubStage(StageChoice.Fish)!.Owner, Map.GetSubStage(StageChoice.Apple)!.Owner);
        Bubbles.BubblesEnabled = false;
        child.Tap(lake);
        Bubbles.BubblesEnabled = true;
        child.Tap(lake);
        Pupil.Basket.AskToOpen(); // meanwhile; and then it does not open
        Game.Run(5.1);
        Assert.Equal(StageChoice.Map, Shown);

        child.LookAt(forest);
        child.Tap(forest);
        Game.Run(2);

        Assert.Equal(StageChoice.Apple, Shown);
    }

    [Fact]
    public void The_child_comes_back_to_its_door_although_the_window_has_changed_its_shape()
    {
        Game.World.Screen.Resize(960, 720);
        Game.World.Input.TurnWheel(-9);
        Game.Run(1);
        child.GoTo(StageChoice.Gold);
        Game.World.Screen.Resize(1680, 720);
        Game.Step();

        child.GoTo(StageChoice.Map);

        Assert.True(Camera.Main.View.Contains(Bubbles.GetBubble(StageChoice.Gold)!.m_Icon1!.Position.AsVector2()));
    }

    [Theory]
    [InlineData(960)]
    [InlineData(1280)]
    public void No_counter_takes_a_tap_from_the_bubble_of_the_forest(int width)
    {
        foreach (var model in (Model[])[Model.Coin, Model.Bees, Model.Candy])
        {
            BkCounterMgr.Of(model).AddNbUnknown(1, column: 0);
            BkCounterMgr.Inst!.SetCounterVisible(model, true);
        }
        Game.World.Screen.Resize(width, 720);
        Game.World.Input.TurnWheel(-9); // the whole island: it cannot be moved away from the counters
        Game.Run(1.5);
        var body = Bubbles.GetBubble(StageChoice.Apple)!.Get<Collider>()!.Bounds;

        Game.Tap(new Vector3(body.Min.X + 0.05f, body.Centre.Y, 0));
        Game.Run(3);

        Assert.Equal(StageChoice.Apple, Shown);
    }

    [Fact]
    public void A_lower_level_closes_places_whose_taps_then_lead_nowhere()
    {
        var lake = Map.GetSubStage(StageChoice.Fish)!;
        Progress.level = 1;
        Game.Step(2);
        child.LookAt(lake.Gate!.touchable.Owner);

        child.Tap(lake.Gate.touchable.Owner);
        Game.Tap(lake.Owner);
        Game.Run(2);

        Assert.Equal((StageChoice.Map, MapGate.GateState.Normal, true), (Shown, lake.Gate.State, lake.Gate.polygon.IsInView));
        Assert.False(lake.stage.Active || Root.BeeSwarmManager!.logicEnabled || Root.MapProgressionManager!.GetUnblocked(Dealer.Fish));
        Assert.True(Map.GetSubStage(StageChoice.Stone)!.stage.Active);
    }

    [Fact]
    public void The_bubbles_tell_what_the_child_owns_and_whether_it_can_have_the_next_diamond()
    {
        Assert.Equal("137", Bubbles.GetBubble(StageChoice.Apple)!.m_TextNum1!.Text);
        var price = Bubbles.GetBubble(StageChoice.Diamond)!;
        Assert.Equal(($"{PriceOf(5, 0).m_Cost}", IconEnum.Coin, IconEnum.Diamond1, true), (price.m_TextNum1!.Text, price.IconEnum1, price.IconEnum2, price.m_BlockLevitator));

        Progress.level = 1;
        Game.Step(3);

        price = Bubbles.GetBubble(StageChoice.Diamond)!;
        Assert.Equal(($"{PriceOf(1, 0).m_Cost}", IconEnum.Apple, IconEnum.Diamond5, false), (price.m_TextNum1!.Text, price.IconEnum1, price.IconEnum2, price.m_BlockLevitator));
    }

    [Fact]
    public void The_meadow_only_stirs_its_bees()
    {
        var meadow = Map.GetSubStage(StageChoice.Bee)!;
        child.LookAt(meadow.Owner);

        Game.Tap(meadow.Owner);
        Game.Run(1);

        Assert.Equal((StageChoice.Map, true), (Shown, meadow.stage.Child("Bees").Get<ParticleSystem>()!.IsPlaying));
    }

    [Fact]
    public void A_stall_is_a_building_site_until_it_has_been_opened_in_its_market()
    {
        var (stall, picture) = (MarketSteps.Shop(Dealer.Alea), Map.GetShop(Dealer.Alea)!);

        foreach (var (state, isBuilt, gives) in new[] { (GeneratorBase.State.Constructing, false, IconEnum.Excavator), (GeneratorBase.State.Opened, true, IconEnum.Coin) })
        {
            stall.m_Logic.m_State = state;
            Game.Step();
            Assert.Equal((isBuilt, gives), (picture.built.Owner.Active, Assert.Single(picture.Owner.GetAllBelow<MarketBubble>()).IconEnum2));
        }
    }

    [Fact]
    public void The_map_promises_what_each_dealer_takes_and_gives()
    {
        foreach (var picture in Map.shops)
        {
            var shop = MarketSteps.Shop(picture.Dealer);
            var offers = Enumerable.Range(0, shop.dealManager!.GetNbDealSimultaneous()).Select(shop.dealManager.GetCurrentDeal).ToList();
            Assert.True(offers.Exists(offer => Means(picture.Icon, offer.m_ModelNameCost)), $"{picture.Dealer} takes no {picture.Icon}.");
            Assert.True(offers.Exists(offer => Means(picture.GetIcon2(), offer.m_ModelNameGain)), $"{picture.Dealer} gives no {picture.GetIcon2()}.");
        }

        static bool Means(IconEnum icon, Model model) => icon switch
        {
            IconEnum.Alea => true, // what it will be is left to chance
            IconEnum.Food => model is Model.FoodA or Model.FoodB or Model.FoodC,
            IconEnum.Bee => model == Model.Bees,
            _ => $"{icon}" == $"{model}",
        };
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1.5)]
    public void The_camera_ends_on_the_stall_however_long_the_clouds_take(double delay)
    {
        var stall = Map.GetShop(Dealer.Alea)!;
        child.LookAt(stall.Owner);

        child.Tap(stall.Owner);
        Game.RunUntil(static () => Transition.IsPlayingCloudsTransition);
        Transition.Inst!.m_NuageTime = Clock.Time + (float)delay;
        child.Watch();

        Assert.Equal((StageChoice.Market3, -12), (Shown, Camera.Main.Owner.Position.Y));
    }

    [Fact]
    public void A_door_without_a_stage_behind_it_leaves_the_child_on_the_map()
    {
        Bubbles.NavigateToSubStage(StageChoice.Casino, StageChoice.Casino, new(0, -12, -20), force: false);
        Game.Run(2);

        Assert.Equal((StageChoice.Map, 0), (Shown, Camera.Main.Owner.Position.Y));
        child.AssertNoComplaint();
    }
}
