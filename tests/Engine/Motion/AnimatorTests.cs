namespace Quillfen.Engine.Tests;

public class AnimatorTests
{
    sealed class Decor : Component
    {
        public readonly List<string> Calls = [];
        public void Begin() => Calls.Add("begin");
        public void End() => Calls.Add("end");
    }

    readonly Decor decor = new();
    readonly Animator animator = new(
        new("Rest", new Clip().Scale("hand", (0.1f, new(1))), StateChange.If("Drag", "Down"), StateChange.On("Ride", "Ride")),
        new("Down", new Clip().Scale("hand", (0.1f, new(0.8f))), StateChange.IfNot("Drag", "Rest")),
        new("Ride",
            new Clip()
                .Position("hand", (0, new(1, 0, 0)), (1, new(3, 2, 0)))
                .Angle("hand", (0, 0), (1, 90))
                .Alpha("hand", (0, 0), (0.5f, 1))
                .Picture("hand", (0, "open"), (0.5f, "closed"))
                .Active("halo", (0, false), (0.7f, true))
                .Call<Decor>(0, decor => decor.Begin())
                .Call<Decor>(1, decor => decor.End()),
            StateChange.AtEnd("Rest")),
        new("Sleep", new Clip(0.5f, loops: true).Angle("hand", (0, 0), (0.5f, 360)).Call<Decor>(0.25f, decor => decor.Begin())))
    {
        Anywhere = [StateChange.On("GoSleep", "Sleep")],
    };

    readonly Sprite hand = new();
    readonly SceneObject halo = new("halo");

    sealed class Opener(SceneObject thing) : Component
    {
        protected override void OnFrame() => thing.Active = true;
    }

    HeadlessGame Start()
    {
        var game = new HeadlessGame();
        game.Add(new("decor") { decor, new SceneObject("figure") { animator, new SceneObject("hand") { hand }, halo } });
        game.Step();
        return game;
    }

    [Fact]
    public void What_appears_in_the_middle_of_a_frame_is_drawn_in_its_first_pose()
    {
        using var game = new HeadlessGame();
        var sprite = new Sprite();
        var ghost = game.Add(new("ghost", active: false) { sprite, new Animator(new Clip().Alpha("", (0, 0), (1, 1))) });
        game.Add(new("opener") { new Opener(ghost) });

        game.Step();

        Assert.Equal((true, 0), (ghost.Active, sprite.Alpha));
    }

    [Fact]
    public void A_bool_leads_there_and_back_and_a_thing_sets_out_from_where_it_is()
    {
        using var game = Start();
        animator.SetBool("Drag", true);
        game.Step();
        Assert.Equal("Down", animator.CurrentState);
        Assert.Equal(new(1), hand.Owner.LocalScale);
        game.Step(3);
        var scale = hand.Owner.LocalScale.X;
        Assert.InRange(scale, 0.85f, 0.95f);

        animator.SetBool("Drag", false);
        game.Step();
        Assert.Equal(scale, hand.Owner.LocalScale.X);
        game.Run(0.2);
        Assert.Equal(new(1), hand.Owner.LocalScale);
    }

    [Fact]
    public void A_clip_shows_its_keys_calls_its_moments_and_ends_exactly_on_the_last_ones()
    {
        using var game = Start();
        animator.SetTrigger("Ride");
        game.Step();
        Assert.Equal(("Ride", 1f), (animator.CurrentState, animator.StateLength));
        Assert.Equal((new(1, 0, 0), 0f, "open", false), (hand.Owner.LocalPosition, hand.Alpha, hand.Picture, halo.Active));
        Assert.Equal(["begin"], decor.Calls);

        game.Run(0.5);
        Assert.Equal(45, hand.Owner.LocalAngles.Z, 0.1f);
        Assert.Equal((1f, "closed", false), (hand.Alpha, hand.Picture, halo.Active));

        game.RunUntil(() => animator.CurrentState == "Rest", atMost: 0.51);
        Assert.Equal(new(3, 2, 0), hand.Owner.LocalPosition);
        Assert.Equal(90, hand.Owner.LocalAngles.Z);
        Assert.True(halo.Active);
        Assert.Equal(["begin", "end"], decor.Calls);
        game.Run(1);
        Assert.Equal("Rest", animator.CurrentState); // the trigger was used up
    }

    [Fact]
    public void A_loop_turns_evenly_and_calls_its_moment_in_every_round()
    {
        using var game = Start();
        animator.SetTrigger("GoSleep");
        game.Step();
        var before = 0f;
        for (var i = 1; i <= 90; i++)
        {
            game.Step();
            Assert.Equal(12, (hand.Owner.LocalAngles.Z - before + 360) % 360, 0.01f);
            before = hand.Owner.LocalAngles.Z;
        }
        Assert.Equal(3, decor.Calls.Count);
    }

    [Fact]
    public void What_was_hidden_begins_anew_but_keeps_what_it_was_told_meanwhile()
    {
        using var game = Start();
        animator.Play("Ride");
        game.Run(0.3);
        animator.Owner.Active = false;
        Assert.Equal("Rest", animator.CurrentState);
        animator.SetTrigger("Ride");
        animator.Owner.Active = true;
        game.Step(2);
        Assert.Equal("Ride", animator.CurrentState);
        Assert.Equal(["begin", "begin"], decor.Calls);
    }

    [Fact]
    public void Wrong_names_fail_at_once()
    {
        Assert.Throws<ArgumentException>(() => animator.Play("Fly"));
        Assert.Throws<ArgumentException>(() => new Animator(new AnimatorState("a", new Clip(), StateChange.AtEnd("b"))));
    }
}
