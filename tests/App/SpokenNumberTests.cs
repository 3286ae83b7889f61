using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale.Tests;

public sealed class SpokenNumberTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("spoken-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_gauge_that_is_tapped_twice_says_its_number_once()
    {
        using var run = new GameRun(folder);
        run.Play();
        run.Game.Add(new("Gauge", Camera.Main.Owner.Position.X, 4) { new AutoGauge() });
        run.Game.Run(6); // until the apples have ripened, which is heard too
        run.Game.World.Scenes.Find<AutoGauge>()!.SetTimer(42);
        var gauge = run.Game.World.Scenes.Find<Gauge>()!;
        run.Game.Tap(gauge.Owner);
        run.Game.Tap(gauge.Owner);
        var heard = new HashSet<SceneObject>();
        for (var i = 0; i < 120; i++)
        {
            heard.UnionWith(run.Game.World.Scenes.FindAll<AudioSource>().Select(source => source.Owner));
            run.Game.Step();
        }
        Assert.Equal("Sound : 42", Assert.Single(heard).Name);
    }
}
