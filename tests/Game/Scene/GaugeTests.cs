using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale.Tests;

public sealed class GaugeTests : IDisposable
{
    readonly TreasureGame scene = new();
    readonly NotingVoice voice = new();
    readonly AutoGauge gauge = new();

    public GaugeTests()
    {
        TreasureScene.DefineTemplates(scene.Game.World.Resources);
        ProfileContextManager.Instance = new(new Zumlo.Profiles.Profile(), null!, null!, null!, null!, voice);
        scene.Game.Add(new("Gauge") { gauge });
        scene.Start();
        gauge.SetTimer(12.2f);
    }

    public void Dispose() => scene.Dispose();

    SceneObject Bar => gauge.Owner.Children[0];

    bool IsShown(string part) => Bar.Find(part)!.Active;

    [Fact]
    public void It_speaks_its_number_once_however_fast_it_is_tapped()
    {
        scene.Game.Tap(default(Vector3));
        scene.Game.Tap(default(Vector3)); // the clips still load
        Assert.Equal([13], voice.Spoken);
        voice.Begin();
        scene.Game.Tap(default(Vector3));
        Assert.Equal([13], voice.Spoken);
        voice.Playing = 0;
        gauge.SetTimer(0.01f);
        scene.Game.Tap(default(Vector3));
        Assert.Equal([13, 1], voice.Spoken);
    }

    [Fact]
    public void A_voice_that_never_comes_does_not_silence_it_for_ever()
    {
        scene.Game.Tap(default(Vector3));
        scene.Game.Run(3);
        scene.Game.Tap(default(Vector3));
        Assert.Equal([13, 13], voice.Spoken);
    }

    [Theory]
    [InlineData(0.5f, true, false, -0.7325f, 5.75f)]
    [InlineData(1.2f, true, true, 0, 11.5f)]
    [InlineData(-1, false, false, -1.465f, 0)]
    public void It_fills_from_the_left(float percent, bool isBegun, bool isFull, float x, float stretch)
    {
        gauge.SetPercent(percent);
        Assert.Equal((isBegun, isBegun, isFull), (IsShown("MiniJauge2"), IsShown("MiniJauge3"), IsShown("MiniJauge4")));
        var middle = Bar.Find("MiniJauge3")!;
        Assert.Equal((x, stretch), (middle.LocalPosition.X, middle.LocalScale.X));
    }

    [Fact]
    public void A_fishermans_gauge_has_no_number_and_no_voice()
    {
        gauge.Owner.DestroyNow();
        var quiet = scene.Game.Add(new("Fisherman") { new AutoGauge { IsFisher = true } });
        scene.Game.Step(2);
        Assert.False(quiet.Children[0].Find("Num")!.Active);
        scene.Game.Tap(default(Vector3));
        Assert.Empty(voice.Spoken);
    }
}
