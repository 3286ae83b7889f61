namespace Quillfen.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_punch_jumps_out_and_comes_back_to_the_first_size_however_often_it_is_hit()
    {
        var thing = game.Add(new("Thing", scale: 2));
        var largest = 0f;
        for (var frame = 0; frame < 60; frame++)
        {
            if (frame is 0 or 5 or 10)
                thing.Punch(0.3f, 0.4f);
            game.Step();
            largest = Math.Max(largest, thing.LocalScale.X);
        }
        Assert.Equal(2.3f, largest, 0.01f);
        Assert.Equal(new(2, 2, 1), thing.LocalScale);
    }

    [Fact]
    public void A_later_fade_takes_over_and_whoever_waits_goes_on_unless_the_object_is_gone()
    {
        var (group, text, ends) = (new ControlGroup(), new TextMesh(), new List<string>());
        var thing = game.Add(new("Thing") { group, text });
        Await("out", group.FadeTo(0, 1)).Forget("out");
        Await("tint", text.TintTo(Colour.Black, 5)).Forget("tint");
        game.Run(0.5);
        Await("in", group.FadeTo(1, 0.2f)).Forget("in");
        game.Run(1);
        Assert.Equal(1, group.Alpha);
        Assert.InRange(text.Colour.R, 0.1f, 0.9f);
        thing.Destroy();
        game.Run(5);
        Assert.Equal(["out", "in"], ends);

        async Task Await(string name, Tween tween)
        {
            await tween;
            ends.Add(name);
        }
    }
}
