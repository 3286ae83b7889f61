using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Tests;

public sealed class AnimationTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly Levitator runner = new(); // any component can run routines
    readonly Sprite sprite = new();
    readonly SceneObject thing;

    public AnimationTests()
    {
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Add(new("Runner") { runner });
        thing = game.Add(new("Thing") { sprite });
        game.Step();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_move_may_wait_show_its_thing_and_destroy_it_at_the_end()
    {
        thing.Active = false;
        runner.Run(AnimationUtils.Move(0.5f, thing, new(1, 0, 7), new(3, 2, 0), 1, Equations.Linear, Equations.QuadEaseIn, destroy: true));
        game.Run(0.4);
        Assert.False(thing.Active);
        game.Run(0.6);
        Assert.True(thing.Active);
        Assert.Equal(2, thing.LocalPosition.X, 0.05f);
        Assert.Equal(0.5f, thing.LocalPosition.Y, 0.05f);
        Assert.Equal(7, thing.LocalPosition.Z);
        game.Run(0.6);
        Assert.False(thing.IsAlive);
    }

    [Fact]
    public void A_fade_shows_what_it_fades_in_and_hides_what_it_fades_out()
    {
        thing.Active = false;
        runner.Run(AnimationUtils.Fade(sprite, 0, 1, 0.5f));
        Assert.True(thing.Active);
        game.Run(0.6);
        runner.Run(AnimationUtils.Fade(sprite, 1, 0, 0.5f, deactivateOnInvisible: true));
        game.Run(0.25);
        Assert.Equal(0.5f, sprite.Alpha, 0.05f);
        game.Run(0.3);
        Assert.Equal((0, false), (sprite.Alpha, thing.Active));
    }

    [Fact]
    public void Growing_overshoots_a_little_and_ends_quietly_with_its_thing()
    {
        runner.Run(AnimationUtils.Scale(thing, 0, 1, 0.5f));
        game.Run(0.29);
        Assert.Equal(1.1f, thing.LocalScale.Y, 0.02f);
        thing.DestroyNow();
        game.Run(0.5);
    }

    [Fact]
    public void A_flip_book_shows_each_picture_for_its_time_and_stops_on_the_last()
    {
        var pictures = Enumerable.Range(0, 4).Select(_ => new Sprite()).ToList();
        var book = new SpriteAnimation { duration = 1, play = true };
        game.Add(new("Book") { book, pictures.Select((picture, i) => new SceneObject($"{i}") { picture }) });
        var shown = new List<int>();
        for (var i = 0; i < 90; i++)
        {
            game.Step();
            Assert.Single(pictures, picture => picture.Enabled);
            shown.Add(pictures.FindIndex(picture => picture.Enabled));
        }
        Assert.Equal([0, 1, 2, 3], shown.Distinct());
        Assert.All(Enumerable.Range(0, 3), frame => Assert.InRange(shown.Count(i => i == frame), 14, 16));
        Assert.False(book.play);
    }

    /// <summary>So a figure keeps its last picture until the first of its new mood is ready.</summary>
    [Fact]
    public void Flip_books_can_take_turns_on_one_sprite()
    {
        var moods = Array.ConvertAll(["sad", "glad"], name => new SceneObject(name, active: false) { new SpriteAnimation { flipBook = (sprite, name, 4), loop = true, play = true } });
        game.Add(new("Figure") { moods });
        foreach (var mood in moods)
        {
            mood.Active = true;
            game.Run(0.6);
            Assert.Equal((mood.Name, 2, true), (sprite.Picture, sprite.Frame, sprite.Enabled));
            mood.Active = false;
        }
    }

    [Fact]
    public void A_pulsing_sprite_is_dark_and_fades_back_when_it_shall_rest()
    {
        sprite.Alpha = 0.8f;
        var pulse = new SpritePulsion();
        thing.Add(pulse);
        game.Step();
        pulse.Pulse(0.2f, 0.6f, 0.5f);
        game.Run(0.6);
        Assert.Equal((0, true), (sprite.Colour.R, pulse.IsPulsing));
        game.Run(2);
        Assert.InRange(sprite.Alpha, 0.2f, 0.6f);
        pulse.Depulse(fadeOut: false, fadeOutDeactivation: false);
        game.Run(0.6);
        Assert.Equal((0.8f, false, true), (MathF.Round(sprite.Alpha, 3), pulse.IsPulsing, thing.Active));
        pulse.Pulse(0, 1, 0); // no time at all is no reason to hang
        game.Step(3);
    }

    [Fact]
    public void A_swing_goes_from_side_to_side_without_jumps()
    {
        thing.Add(new Rotator { rotationMin = -10, rotationMax = 10, duration = 1 });
        var angles = new List<float>();
        for (var i = 0; i < 190; i++)
        {
            game.Step();
            angles.Add(thing.LocalAngles.Z);
        }
        Assert.Equal((10, -10, 10), (angles[..70].Max(), angles[70..140].Min(), angles[140..].Max()));
        Assert.All(angles.Zip(angles.Skip(1)), pair => Assert.InRange(MathF.Abs(pair.First - pair.Second), 0, 0.4f));
    }

    [Fact]
    public void A_steered_thing_flies_to_its_target_and_turns_back_slowly()
    {
        var steering = new Steering { target = game.Add(new("Target", x: 6)), wanderEnabled = false };
        thing.Add(steering);
        var before = steering.velocity;
        var furthest = 0f;
        for (var i = 0; i < 400; i++)
        {
            game.Step();
            Assert.InRange((steering.velocity - before).Length(), 0, 0.00201f);
            before = steering.velocity;
            furthest = Math.Max(furthest, thing.Position.X);
        }
        Assert.InRange(furthest, 6.5f, 20);
        Assert.True(thing.Position.X < furthest - 1);
    }
}
