using System.Reactive;
using System.Reactive.Subjects;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.DiamondState;
using static Quillfen.Tallyvale.Tests.Child;
using StageChoice = Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Tests;

public sealed class CaveTests
{
    static float CameraX => Camera.Main.Owner.Position.X;
    static IEnumerable<DiamondState> Looks => Cave.constellation!.diamonds.Select(static diamond => diamond.State);

    static Child InCave(int achieved, int apples)
    {
        var child = At(level: 0, achieved, (Model.Apple, apples));
        child.GoTo(StageChoice.Diamond);
        return child;
    }

    [Fact]
    public void The_train_brings_the_child_in_and_again_only_after_it_has_left_from_the_station()
    {
        using var child = InCave(achieved: 0, apples: 0);
        Assert.Equal((-3.74f, true), (CameraX, Cave.BubbleDeal!.Owner.Active));
        child.GoTo(StageChoice.Map);
        Assert.False(EntersByTrain());

        child.Game.Drag(new(CameraX, 3.5f, 0), new(CameraX - 40, 3.5f, 0));
        child.Game.Run(3);
        Assert.False(Cave.BubbleDeal.Owner.Active || BkCounterMgr.Of(Model.Diamond).m_IsVisible);
        child.GoTo(StageChoice.Map);
        Assert.True(EntersByTrain());

        bool EntersByTrain()
        {
            Transition.GoTo(StageChoice.Diamond);
            child.Game.Run(1);
            var rides = Cave.animating && !ButGoToMap.IsVisible;
            child.Watch();
            return rides;
        }
    }

    [Fact]
    public void Each_finished_constellation_hangs_whole_between_the_counters_and_the_way_to_the_map_of_a_narrow_window()
    {
        using var child = At(level: 5);
        child.Game.World.Screen.Resize(1024, 768);
        child.GoTo(StageChoice.Diamond);
        Progress.save.gameFinished = true;
        Cave.UpdateStarConstellations();
        child.Game.Step();

        var (counter, way) = (BkCounterMgr.Of(Model.Diamond).Owner.Position.X + CounterTemplate.HalfWidth, ButGoToMap.Inst!.Owner.Parent!.BoundsRender());
        var finished = Cave.Owner.GetAllBelow<StarConstellation>().ConvertAll(static stars => stars.Get<Sprite>()!.Bounds);
        Assert.Equal(6, finished.Count);
        Assert.All(finished, figure =>
        {
            Assert.True(figure.Min.X > counter);
            Assert.True(figure.Max.X < way.Min.X);
            Assert.Single(finished, other => other.Touches(figure));
        });
    }

    [Fact]
    public void A_child_who_has_left_from_half_way_to_the_station_is_shown_the_price_when_it_comes_back()
    {
        using var child = InCave(achieved: 0, apples: 0);
        Core.Stage.Focus(new(-1, 0, -20));
        child.GoTo(StageChoice.Map);

        child.GoTo(StageChoice.Diamond);
        child.Game.Run(2);

        Assert.True(Cave.BubbleDeal!.Owner.Active && BkCounterMgr.Of(Model.Diamond).m_IsVisible);
    }

    [Theory]
    [InlineData(1, false, false)]
    [InlineData(0, true, false)]
    [InlineData(0, false, true)]
    public void The_guide_opens_the_basket_for_a_tap_and_a_price_that_can_be_paid(int missing, bool drags, bool opens)
    {
        using var child = InCave(achieved: 5, PriceOf(0, 5).m_Cost - missing);
        var guide = Cave.aubergine.Owner.Position + Vector3.UnitY;
        Assert.Equal(missing == 0, Cave.BubbleDeal!.m_DealIsPossible);

        child.Game.Drag(guide, drags ? guide + 2 * Vector3.UnitY : guide);

        Assert.Equal(opens, BkBasket.Inst!.m_IsOpen);
    }

    [Fact]
    public void The_guide_never_speaks_over_himself()
    {
        using var child = InCave(achieved: 0, apples: 0);

        var voices = Enumerable.Range(0, 20).Select(_ =>
        {
            child.Tap(Cave.aubergine.Owner);
            child.Game.Run(0.1);
            return child.Game.World.Scenes.FindAll<AudioSource>().Count(static source => source.IsPlaying && source.Clip!.Name.StartsWith("NUBO", StringComparison.Ordinal));
        });

        Assert.Equal(1, voices.Max());
    }

    [Fact]
    public void A_diamond_that_is_snatched_while_it_appears_lights_up_once_however_the_child_drums()
    {
        var next = PriceOf(0, 3).m_Cost;
        using var child = InCave(achieved: 2, PriceOf(0, 2).m_Cost + next);
        child.PayForDiamond();
        child.Game.RunUntil(static () => Cave.OffersDiamond);
        Assert.True(Cave.animating);

        for (var taps = 0; taps < 30; taps++)
        {
            child.Tap(taps % 3 == 2 ? Cave.Owner.Child("DiamondDecor/Ladder") : Cave.aubergine.Owner);
            child.Game.Run(0.25);
        }
        child.Watch();
        child.Game.Run(1.1);

        Assert.Equal([NextAchieved, NextAchieved, Achieved, Achievable, Unachieved, Unachieved], Looks);
        Assert.Equal([true, true, false], Cave.constellation!.diamonds.Take(3).Select(static diamond => diamond.Beam!.IsPlaying));
        Assert.Equal((StageChoice.Diamond, 3, next, next), (Shown, Owns(Model.Diamond), Owns(Model.Apple), Cave.deal!.m_Cost));
        Assert.Equal(3, Progress.mapSubStage!.GetConstellation()!.Achieved);
        child.PayForDiamond();
        Assert.Equal(0, Owns(Model.Apple));
    }

    [Fact]
    public void A_child_who_climbs_out_at_once_finds_the_diamond_counted_and_its_star_lit()
    {
        using var child = InCave(achieved: 1, PriceOf(0, 1).m_Cost);
        child.PayForDiamond();
        child.TakeDiamond();
        child.Watch();

        child.Tap(Cave.Owner.Child("DiamondDecor/Ladder"));
        child.Game.Run(3);
        Assert.Equal([1, 1, 0.1f, 0.1f, 0.1f, 0.1f], Progress.mapSubStage!.GetConstellation()!.Stars.Select(static star => star.sprite.Alpha));
        child.GoTo(StageChoice.Diamond);

        Assert.Equal(2, Owns(Model.Diamond));
    }

    [Fact]
    public void A_tap_on_the_ladder_that_slips_leads_out_too()
    {
        using var child = InCave(achieved: 1, apples: 0);
        var rung = Middle(Cave.Owner.Child("DiamondDecor/Ladder"));

        child.Game.Drag(rung, rung + 0.7f * Vector3.UnitY);
        child.Watch();

        Assert.Equal(StageChoice.Map, Shown);
    }

    [Fact]
    public void Only_a_diamond_that_is_won_bursts_at_a_tap()
    {
        using var child = InCave(achieved: 1, apples: 0);
        var diamonds = Cave.constellation!.diamonds[..2];

        diamonds.ForEach(diamond => child.Tap(diamond.Owner));

        Assert.Equal([true, false], diamonds.Select(static diamond => diamond.Explosion!.IsPlaying));
    }

    [Theory]
    [InlineData(0, "answer")]
    [InlineData(0, "failure")]
    [InlineData(0, "silence")]
    [InlineData(1, null)]
    public void The_very_first_diamond_asks_for_a_rating_and_goes_on_however_that_ends(int achieved, string? outcome)
    {
        using var child = InCave(achieved, PriceOf(0, achieved).m_Cost);
        using var request = new Subject<Unit>();
        var usual = AppContextLayerHelper.implementation;
        child.PayForDiamond();
        _ = new Parents(request);

        child.TakeDiamond();
        child.Game.Run(15);
        Assert.Equal((outcome != null, outcome != null), (request.HasObservers, Progress.animating));
        if (outcome == "answer")
            request.OnNext(default);
        else if (outcome == "failure")
            request.OnError(new IOException());
        else
            request.OnCompleted();
        child.Watch();

        AppContextLayerHelper.implementation = usual;
        Assert.Equal(achieved + 1, Diamonds);
    }
}
