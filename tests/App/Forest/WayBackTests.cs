using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

public sealed class WayBackTests : ForestGame
{
    static float View => Camera.Main.Owner.Position.X;

    /// <summary>How far the first tree or fisherman stands beside the middle of the view.</summary>
    static float Aside => Math.Abs((Inst!.GetCurrentStage() == StageChoice.Fish ? LakeChild.Fishermen[0] : Trees[0]).Owner.Position.X - View);

    static bool IsLost => Aside > Camera.Main.HalfWidth + 3;

    /// <summary>Pulls the landscape along until the producer is far out of sight.</summary>
    void Lose(int side = 1)
    {
        for (var pulls = 0; pulls < 4 || !IsLost; pulls++)
            Pull(4 * side);
    }

    void Pull(float reach)
    {
        var sky = Camera.Main.Owner.Position + 4.7f * Vector3.UnitY;
        Game.Drag(sky + reach * Vector3.UnitX, sky - reach * Vector3.UnitX);
    }

    [Theory]
    [InlineData(StageChoice.Apple, 1, 1280)]
    [InlineData(StageChoice.Apple, -1, 960)]
    [InlineData(StageChoice.Fish, 1, 1280)]
    [InlineData(StageChoice.Fish, 1, 960)]
    public void Who_has_dragged_its_only_producer_out_of_sight_is_led_back_after_six_seconds(StageChoice stage, int side, int width)
    {
        Game.World.Screen.Resize(width, 720);
        if (stage != StageChoice.Apple)
            GoTo(stage);
        Lose(side);
        GoTo(StageChoice.Map);
        GoTo(stage);
        Game.Run(5);
        Assert.True(IsLost);

        Game.Run(12);
        var home = View;
        Game.Run(8);

        Assert.True(Aside < Camera.Main.HalfWidth - 2.5f);
        Assert.Equal(home, View, 0.01f);
    }

    [Fact]
    public void A_touch_ends_the_way_back_at_once()
    {
        Lose();
        Game.Run(7);
        var (before, sky) = (View, Camera.Main.Owner.Position + 4.7f * Vector3.UnitY);
        Game.Step();
        Assert.NotEqual(before, View);

        Game.Tap(sky);
        var touched = View;
        Game.Run(5.9);

        Assert.Equal(touched, View);
        Assert.True(IsLost);
    }

    [Theory]
    [InlineData("finger")]
    [InlineData("dialog")]
    [InlineData("basket")]
    [InlineData("second tree")]
    [InlineData("house that is built")]
    [InlineData("house for sale")]
    public void Nobody_is_led_away_who_is_busy_has_planted_a_second_tree_or_looks_at_a_house(string reason)
    {
        Lose();
        Game.Run(3);
        if (reason is "house for sale" or "house that is built")
        {
            var state = reason == "house for sale" ? HouseControllerState.WaitForBuyingHouse : HouseControllerState.BuildingHouse;
            HouseProgressionManager.Inst!.controllers.ForEach(home => home.State = state);
            for (; HouseProgressionManager.Inst.Visited == null; Game.Run(3))
                Pull(0.5f);
        }
        var lost = View;
        if (reason == "finger")
            Game.World.Input.ReportTouch(1, TouchPhase.Began, new(900, 700));
        else if (reason == "dialog")
            Game.World.Input.BlockPointer();
        else if (reason == "basket")
        {
            Counter.AddNbUnknown(12, 0);
            Game.Tap(Counter.Owner);
        }
        else if (reason == "second tree")
            Trees[1].m_Logic.m_State = GeneratorBase.State.Constructing;

        Game.Run(12);

        Assert.Equal(lost, View, 0.1f);
    }
}
