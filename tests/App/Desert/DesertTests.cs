using System.Numerics;
using Newtonsoft.Json.Linq;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.GeneratorBase;
using static Quillfen.Tallyvale.Tests.DesertSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Rocks, stones and the tortoise in the real desert.</summary>
public sealed class DesertTests : DesertGame
{
    static void AssertStretchIsInView()
    {
        var stretch = Desert.GetCurrentMiniScene();
        Assert.InRange(ViewX, stretch.m_XMin, stretch.m_XMax);
        Assert.All(Rocks, static rock => Assert.True(Camera.Main.View.Contains(rock.Owner.Position.AsVector2())));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 3)]
    [InlineData(5, 7)]
    [InlineData(34, 45)]
    public void A_rock_bursts_into_its_stones_after_as_many_taps_as_its_size_asks(int stones, int taps)
    {
        RestartIn(2, stones);
        var rock = Rocks[0];

        for (var i = 0; i < taps; i++)
        {
            Assert.False(rock.HasExploded());
            Game.Tap(rock.m_ASource[0].Owner);
        }
        Game.Run(3);

        Assert.Equal((true, stones), (rock.HasExploded(), LyingStones.Count));
        Assert.All(LyingStones, static stone => Assert.True(Camera.Main.View.Contains(stone.GetPos().AsVector2()) && Math.Abs(stone.GetPos().Y + 4) < 0.05f));
    }

    [Theory]
    [InlineData(14, 0.74f)]
    [InlineData(34, 0.36f)] // they do not find room for more in a narrow window
    public void No_stone_hides_behind_another(int stones, float distance)
    {
        Game.World.Screen.Resize(960, 720);
        RestartIn(2, stones);

        Rocks[0].DoExplose(stones, withSound: true);
        Game.Run(5);

        LyingStones.AssertApart(distance);
    }

    [Theory]
    [InlineData(960)]
    [InlineData(1280)]
    public void The_greatest_rocks_are_seen_whole_from_the_middle_and_the_left_end_of_their_stretch(int width)
    {
        Game.World.Screen.Resize(width, 720);
        Desert.m_LMiniScene.Clear();
        Desert.CreateNextMiniScene([.. Enumerable.Range(22, 13).Select(static stones => new PersistantData_StGeneratorRock(false, stones, 0))], finished: false, keepsWayBack: false);

        foreach (var view in (float[])[Desert.GetCurrentMiniScene().Middle, Desert.GetCurrentMiniSceneXMin()])
        {
            StStage.Focus(new(view, 0, -20));
            Game.Run(0.1);
            Assert.All(Rocks, static rock => Assert.InRange(Math.Abs(rock.Owner.Position.X - ViewX) + rock.halfWidth * rock.Owner.Scale.X, 0, Camera.Main.HalfWidth + 0.1f));
        }
    }

    [Fact]
    public void A_blow_counts_although_the_hand_is_still_moving()
    {
        RestartIn(2, 12);
        var middle = Rocks[0].m_ASource[0].Owner.Position;

        Game.Drag(middle, middle + new Vector3(0.5f, 0, 0), seconds: 0.05);

        Assert.Equal(1, Rocks[0].m_NbStrokeSustained);
    }

    [Fact]
    public void Cracks_spread_from_the_finger_each_at_its_own_angle_and_are_cut_to_the_rock()
    {
        RestartIn(9, 12);
        var rock = Rocks[0];
        Vector3[] fingers = [rock.Owner.ToWorld(new(-0.4f, 0.9f, 0)), rock.Owner.ToWorld(new(0.5f, 0.4f, 0))];

        Array.ForEach(fingers, Game.Tap);

        Assert.All(fingers.Zip(rock.fissures), static pair => Assert.True((pair.First - pair.Second.Position).AsVector2().Length() < 0.03f));
        Assert.Equal(2, rock.fissures.DistinctBy(static crack => crack.LocalAngles).Count());
        Assert.All(rock.fissures, crack => Assert.Same(rock.shape, crack.Get<Sprite>()!.CutTo));
    }

    [Fact]
    public void The_tortoise_wakes_four_seconds_after_the_last_rock_and_lets_nobody_pass_for_too_few_apples()
    {
        Assert.Equal([5, 4, 3, 2], Rocks.Select(static rock => rock.m_Logic.m_MaxItem));
        Game.Run(5);
        BreakAllRocks();
        Game.Run(1.8);
        Assert.Equal(State.Opened, Tortoise.m_Logic.m_State);
        Game.Run(0.4);
        Assert.Equal(State.Buyable, Tortoise.m_Logic.m_State);
        Assert.InRange(Tortoise.m_Logic.m_Cost, 40, 48);

        Counter.SetNb(39);
        Game.Tap(Tortoise.m_GOBuyable!.Position + Vector3.UnitY);
        Game.Run(3);

        Assert.Equal((0, 39), (Desert.m_Logic.m_CurrentMiniScene, Counter.GetNb()));
    }

    [Fact]
    public void A_child_works_its_way_through_the_stretches_and_only_the_last_three_stay_alive()
    {
        Counter.SetNb(200);

        var gathered = Game.GatherStones(1000);

        Assert.Equal(4, Desert.m_Logic.m_CurrentMiniScene);
        Assert.InRange(gathered, 2 * 14 + 3 * 25, 2 * 14 + 3 * 35);
        Assert.Equal([false, false, true, true, true], Desert.m_LMiniScene.Select(static stretch => stretch is { m_GO.IsAlive: true }));
        Assert.Same(Tortoise, Assert.Single(Desert.Owner.GetAllBelow<StToolBlocker>()));
        AssertStretchIsInView();
    }

    [Fact]
    public void A_restart_at_any_moment_loses_no_stone_and_doubles_none()
    {
        Action[] steps =
        [
            () => Game.TapOneOf(Rocks.Select(static rock => rock.m_ASource[0].Owner)),
            () => Game.BreakRock(),
            () => Game.PickUpStone(), // it is still in the air
            BreakAllRocks,
        ];
        foreach (var step in steps)
        {
            step();
            Restart();
            Assert.Equal(14, AllStones);
        }
        Assert.Equal(13, Game.GatherStones(20));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_child_who_leaves_while_the_apples_fly_has_paid_once_and_comes_back_to_the_next_stretch(bool closesGame)
    {
        Counter.SetNb(100);
        BreakAllRocks();
        Game.Run(3);
        var price = Tortoise.m_Logic.m_Cost;
        Game.Tap(Tortoise.m_CostBubble!.Owner);

        if (closesGame)
            Restart();
        else
        {
            GoTo(StageChoice.Map);
            GoTo(StageChoice.Stone);
        }

        Assert.Equal((1, 100 - price, 4), (Desert.m_Logic.m_CurrentMiniScene, Counter.GetNb(), Desert.CountLeftRocksInMiniScene()));
        Assert.True(Desert.IsWayFree(0));
        AssertStretchIsInView();
        Assert.Equal(28, AllStones);
    }

    [Fact]
    public void Stones_that_are_left_lying_come_along_and_in_the_end_go_to_the_counter()
    {
        Counter.SetNb(150);
        BreakAllRocks();
        var left = LyingStones;

        Game.FeedTortoise();
        Assert.All(left, static stone => Assert.True(Camera.Main.View.Contains(stone.GetPos().AsVector2())));
        for (var i = 0; i < 2; i++)
        {
            BreakAllRocks();
            Game.FeedTortoise();
        }

        Assert.All(left, static stone => Assert.True(stone.m_AlreadyClicked));
    }

    [Fact]
    public void Of_a_long_desert_only_the_present_stretch_is_built_and_it_is_in_view_at_once()
    {
        RestartIn(300, 20, 7, 3);

        Assert.Equal(3, Desert.Owner.GetAllBelow<StGeneratorRock>(includeInactive: true).Count);
        AssertStretchIsInView();
        var dunes = Desert.Owner.GetAllBelow<Sprite>().Where(static sprite => sprite.Picture?.EndsWith("dunes", StringComparison.Ordinal) == true);
        Assert.Contains(dunes, static part => part.Bounds.Contains(new(ViewX, -3)));
    }

    [Theory]
    [InlineData("m_CurrentMiniScene", 7, 14)]
    [InlineData("m_DataMiniScenes[0].rocks[0].nbStones", 0, 9)]
    [InlineData("m_DataMiniScenes[0].rocks[0].nbStones", 5000, 9)]
    [InlineData("m_DataMiniScenes[0].rocks[0].nbStonesLeft", 5000, 14)]
    public void A_damaged_desert_can_be_played_to_its_tortoise(string member, int value, int stones)
    {
        Rocks[0].DoExplose(5, withSound: false);

        Restart(stages => stages["StoneStage"]!.SelectToken(member)!.Replace(value));

        Assert.Equal((stones, State.Buyable), (Game.GatherStones(100), Tortoise.m_Logic.m_State));
    }

    [Fact]
    public void A_game_saved_before_there_was_a_desert_finds_a_new_one()
    {
        Game.BreakRock();

        Restart(static stages => stages["StoneStage"] = new JObject { ["m_DataVersion"] = 1 });

        Assert.Equal(4, Desert.CountLeftRocksInMiniScene());
        Assert.DoesNotContain(Game.Lines, static line => line.Level != LogLevel.Info);
    }
}
