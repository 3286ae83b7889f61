using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class ParallaxTests : IDisposable
{
    readonly TreasureGame scene = new(new TreasureGame.Island());
    readonly ParallaxMgr land = new();
    readonly ParallaxBackground background = new();
    readonly ParallaxScript sky = Decor(10), tree = Decor(2);

    public ParallaxTests()
    {
        scene.Apples.m_CameraPosition = new(20, 0, -20);
        var stage = scene.Apples.Owner;
        stage.Add(land);
        stage.Add(new SceneObject("Background") { new BoxCollider(24, 11), background });
        stage.Add(new SceneObject("Sky") { sky });
        stage.Add(new SceneObject("Tree") { tree, new BoxCollider(), new Touchable() });
        scene.Start();
        scene.Game.Step();
    }

    public void Dispose() => scene.Dispose();

    static ParallaxScript Decor(float depth) => new() { m_OriPos = new(20, 0, depth), m_OriCamPos = new(20, 0, 0) };

    static float CameraX => Camera.Main.Owner.Position.X;

    static float OnScreen(ParallaxScript decor) => decor.Owner.Position.X - CameraX;

    /// <summary>Drags over the screen by world units, seen from the middle of the picture.</summary>
    void Drag(float way, double seconds = 0.2)
    {
        var input = scene.Game.World.Input;
        input.MoveMouse(new(640, 100));
        input.PressMouse();
        scene.Game.Step();
        var frames = (int)(seconds / HeadlessGame.FrameLength);
        for (var i = 1; i <= frames; i++)
        {
            input.MoveMouse(new(640 + 72 * way * i / frames, 100));
            scene.Game.Step();
        }
    }

    [Fact]
    public void Near_things_slide_with_the_finger_and_the_sky_stands_still()
    {
        Drag(-8, 1);
        Assert.Equal(21, CameraX, 0.02f);
        Assert.Equal(0, OnScreen(sky), 0.001f);
        Assert.Equal(-4 * (CameraX - 20), OnScreen(tree), 0.001f); // placed in the same frame in which the camera moved
    }

    [Fact]
    public void A_fling_goes_a_little_too_far_bumps_once_and_slides_back()
    {
        scene.Game.Run(16);
        for (var i = 0; i < 4; i++)
        {
            Drag(-20);
            scene.Game.Release();
        }
        scene.Game.RunUntil(() => CameraX == 28, atMost: 2);
        scene.Game.Run(5);
        Assert.InRange(CameraX, 20, 25.5f);
        Assert.Single(scene.Game.Lines, line => line.Text == "Sound/DecorBounceBack : does not exist");
    }

    [Fact]
    public void A_touch_that_may_still_become_a_tap_moves_nothing()
    {
        Drag(-5, 0.035);
        scene.Game.Release();
        scene.Game.Run(0.5);
        Assert.Equal(20, CameraX);
    }

    [Fact]
    public void Whatever_can_be_touched_in_the_stage_drags_the_landscape_too()
    {
        scene.Game.Drag(tree.Owner.Position, tree.Owner.Position + new Vector3(-4, 0, 0), 0.5);
        Assert.InRange(CameraX, 20.3f, 21);

        var before = CameraX;
        scene.Game.Press(tree.Owner.Position);
        scene.Game.MoveTo(tree.Owner.Position + Vector3.UnitX);
        scene.Game.Step(5);
        tree.Owner.Destroy(); // gone while it is dragged: the landscape is free again
        scene.Game.Step();
        background.m_Speed = new(1, 0, 0);
        scene.Game.Run(0.5);
        Assert.True(CameraX > before + 0.2f);
    }

    [Fact]
    public void A_price_that_has_come_to_the_stage_later_drags_it_too()
    {
        scene.Apples.Owner.Add(new SceneObject("Price", 22) { new BoxCollider(), new Touchable() });
        scene.Game.Step();

        scene.Game.Drag(new(22, 0, 0), new(18, 0, 0), 0.5);

        Assert.InRange(CameraX, 20.3f, 21);
    }

    [Theory]
    [InlineData(null)]
    [InlineData(1)]
    public void Who_rests_before_letting_go_flings_nothing(int? finger)
    {
        scene.Game.Finger = finger;
        scene.Game.Press(new(CameraX + 4, -3, 0));
        for (var i = 1; i <= 12; i++)
        {
            scene.Game.MoveTo(new(CameraX + 4 - 0.5f * i, -3, 0));
            scene.Game.Step();
        }
        scene.Game.Run(1);
        scene.Game.MoveTo(new(CameraX - 2.1f, -3, 0)); // a finger rolls a little as it is lifted
        scene.Game.Step();
        var rested = CameraX;

        scene.Game.Release();
        scene.Game.Run(0.5);

        Assert.Equal(rested, CameraX, 0.1f);
    }

    [Fact]
    public void Two_hands_on_the_landscape_do_not_make_it_jump()
    {
        var input = scene.Game.World.Input;
        var furthest = 0f;
        void Step(int finger, TouchPhase phase, float x, float y = 100)
        {
            var before = CameraX;
            input.ReportTouch(finger, phase, new(x, y));
            scene.Game.Step();
            furthest = Math.Max(furthest, MathF.Abs(CameraX - before));
        }
        Step(1, TouchPhase.Began, 100);
        for (var i = 0; i < 60; i++)
        {
            Step(1, TouchPhase.Moved, 100 + i);
            if (i == 20)
                Step(2, TouchPhase.Began, 640, 360); // the tree
            else if (i is > 20 and < 40)
                Step(2, TouchPhase.Moved, 640 + i, 360);
            else if (i == 40)
                Step(2, TouchPhase.Ended, 680, 360);
        }
        Assert.InRange(furthest, 0.001f, 0.05f);
    }

    /// <summary>Where a hand comes down.</summary>
    Vector2 Place(bool onTree) => onTree ? Camera.Main.WorldToScreen(tree.Owner.Position) : new(950, 100);

    [Fact]
    public void Who_pulls_the_landscape_hand_over_hand_pulls_on_with_the_second()
    {
        var (input, second) = (scene.Game.World.Input, default(Vector2));
        for (var i = 0; i < 60; i++)
        {
            if (i == 25)
                second = Place(onTree: true);
            input.ReportTouch(1, i == 0 ? TouchPhase.Began : i < 30 ? TouchPhase.Moved : TouchPhase.Ended, Place(onTree: false) - new Vector2(10 * i, 0));
            input.ReportTouch(2, i == 25 ? TouchPhase.Began : TouchPhase.Moved, second - new Vector2(10 * (i - 25), 0));
            scene.Game.Step();
        }
        Assert.Equal(21, CameraX, 0.02f);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(20, true)]
    [InlineData(0, false)]
    [InlineData(20, false)]
    public void The_landscape_follows_the_finger_and_not_the_palm_that_trembles_beside_it(int palmComes, bool palmOnTree)
    {
        var (input, palm, finger) = (scene.Game.World.Input, default(Vector2), default(Vector2));
        for (var i = 0; i < 60; i++)
        {
            if (i == palmComes)
                palm = Place(palmOnTree);
            if (i == 5)
                finger = Place(!palmOnTree);
            input.ReportTouch(1, i == palmComes ? TouchPhase.Began : TouchPhase.Moved, palm + new Vector2(i % 3, 0));
            input.ReportTouch(2, i == 5 ? TouchPhase.Began : TouchPhase.Moved, finger - new Vector2(10 * (i - 5), 0));
            scene.Game.Step();
        }
        Assert.InRange(CameraX, 20.8f, 21);

        input.ReportTouch(2, TouchPhase.Ended, finger - new Vector2(550, 0));
        scene.Game.Step();
        for (var i = 0; i < 30; i++)
        {
            input.ReportTouch(1, TouchPhase.Moved, palm + new Vector2(i % 3, 0));
            scene.Game.Step();
        }
        Assert.InRange(CameraX, 21.1f, 21.6f); // flung, it slides on
    }

    [Fact]
    public void Entering_a_stage_puts_the_camera_in_place_and_stops_it()
    {
        Drag(-10, 0.1);
        scene.Game.Release();
        scene.Root.SetCurrentStage(ScTreasure.StageChoice.Apple);
        scene.Game.Run(0.5);
        Assert.Equal(20, CameraX);
    }

    [Fact]
    public void A_drag_ends_with_its_stage()
    {
        Drag(-5);
        scene.Root.SetCurrentStage(ScTreasure.StageChoice.Map);
        Assert.Equal(0, CameraX);
        scene.Game.World.Input.MoveMouse(new(200, 100));
        scene.Game.Step(5);
        Assert.Equal(0, CameraX);
    }

    [Fact]
    public void Decor_left_behind_comes_again_on_the_right_however_wide_the_window_is()
    {
        var rock = new ParallaxScript { m_OriPos = new(-6, 0, -3), m_OriCamPos = new(20, 0, 0), m_RelocateSpriteOnRight = true, m_EltHalfWidth = 1 };
        scene.Game.World.Screen.Resize(1680, 720); // 35 units to the left still belong to the picture
        scene.Apples.Owner.Add(new SceneObject("Rock") { rock });
        scene.Game.Step(2);
        Assert.Equal(-6, rock.m_OriPos.X);
        scene.Game.World.Screen.Resize(960, 720);
        rock.m_OriPos.X = -12;
        scene.Game.Step(2);
        Assert.InRange(rock.m_OriPos.X, 128, 130);
    }

    [Fact]
    public void The_ground_has_a_height_at_every_depth()
    {
        Assert.Equal((0, -8, -4), (land.GetYGround(10), land.GetYGround(-10), land.GetYGround(0)));
        Assert.Equal((10, -10, 0), (land.ComputeZFromY(3), land.ComputeZFromY(-9), land.ComputeZFromY(-4)));
    }

    [Fact]
    public void Layers_reach_from_one_end_of_the_landscape_to_the_other()
    {
        var layer = new Landscape(land, 20).Layer("ground", motion: 2, order: 8);
        var places = layer.Children.Select(part => part.LocalPosition.X).ToArray();
        // At the ends the camera has gone 13 units to the left or 8 to the right, and the ground slides 4 for each.
        Assert.True(places.Min() - 27 <= -13 * 4 - 9 && places.Max() + 27 >= 8 * 4 + 9, string.Join(' ', places));
        Assert.All(layer.Children, part => Assert.Equal(6, part.LocalPosition.Z));
    }
}
