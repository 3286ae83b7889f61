using Quillfen.Tallyvale.Actions;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Tests;

public sealed class StandardActionTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly ActionManager manager = new();

    public StandardActionTests() => game.Step();

    public void Dispose() => game.Dispose();

    void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            game.Step();
            manager.Update();
        }
    }

    [Fact]
    public void A_number_is_eased_and_its_end_value_reported_twice()
    {
        var seen = new List<float>();
        ActionInterpolate way = null!;
        way = new(Equations.Linear, 0, 10, 1, () => seen.Add(way.GetValue()));
        manager.Add(way);
        Run(15);
        Assert.Equal(2.5f, way.GetValue(), 0.001f);
        Assert.Equal(0.25f, way.GetProgression(), 0.001f);
        Run(50);
        Assert.Equal([10, 10], seen.SkipWhile(value => value < 10));
    }

    [Fact]
    public void A_colour_takes_one_step_more_than_its_channels()
    {
        var seen = new List<Colour>();
        ActionInterpolateColor way = null!;
        way = new(Equations.Linear, Colour.Black, Colour.White, 0.1f, () => seen.Add(way.GetValue()));
        manager.Add(way);
        Run(10);
        Assert.Equal([Colour.White, Colour.White], seen[^3..].Where(colour => colour == Colour.White).Take(2));
        Assert.NotEqual(Colour.White, seen[^4]);
        Assert.Equal(0, manager.GetNbAction());
    }

    [Fact]
    public void An_aborted_way_ends_at_once_without_a_word()
    {
        var calls = 0;
        var number = new ActionInterpolate(Equations.Linear, 0, 10, 1, () => calls++);
        var vector = new ActionInterpolateVec3(Equations.Linear, default, Vector3.One, 1, () => calls++);
        var thing = game.Add(new("Thing"));
        var move = new ActionMoveObject(thing, Equations.Linear, new(4, 0, 0), 1, () => calls++);
        foreach (var action in new ActionBase[] { number, vector, move })
            manager.Add(action);
        Run(30);
        var reached = vector.GetValue();
        calls = 0;
        number.Abort();
        vector.Abort();
        move.Abort();
        Assert.Equal((10, reached, 4, 0), (number.GetValue(), vector.GetValue(), thing.Position.X, calls));
    }

    [Fact]
    public void A_move_covers_the_whole_way_from_where_the_object_is_when_it_starts()
    {
        var parent = game.Add(new("Parent", x: 100));
        var thing = new SceneObject("Thing");
        parent.Add(thing);
        var move = new ActionMoveObject(thing, Equations.Linear, new(20, 0, 0), 1) { m_AffectLocalPosition = true };
        thing.LocalPosition = new(10, 0, 0);
        manager.Add(move);
        Run(30);
        Assert.Equal(15, thing.LocalPosition.X, 0.01f);
        thing.DestroyNow();
        Run(1);
        Assert.Equal(0, manager.GetNbAction());
        Assert.Contains(game.Lines, line => line.Text.Contains("Thing is gone"));
    }

    [Fact]
    public void A_sound_that_does_not_exist_ends_its_action()
    {
        manager.Add(new ActionPlaySound("Sound/Nothing", 1, delay: 0.5f));
        game.Add(new("Camera") { new Camera() });
        Run(25);
        Assert.Equal(1, manager.GetNbAction());
        Run(10);
        Assert.Equal(0, manager.GetNbAction());
        Assert.Contains(game.Lines, line => line.Text == "Sound/Nothing : does not exist");
    }

    [Fact]
    public void Film_bars_come_and_go()
    {
        var bars = new ActionFakeCinemaScreen();
        manager.Add(bars);
        Run(30);
        Assert.InRange(bars.m_BlackRectHeight, 40, 50);
        Run(40);
        Assert.Equal(90, bars.m_RectBottom.Height); // an eighth of 720 lines
        Assert.Equal(720, bars.m_RectTop.Max.Y);
        bars.StartDisappearing();
        Run(70);
        Assert.Equal((ActionFakeCinemaScreen.State.Invisible, 0), (bars.m_State, manager.GetNbAction()));
    }
}
