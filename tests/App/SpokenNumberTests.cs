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

        Assert.Equal("Sound : 42", HeardAfterTaps(run, run.Game.World.Scenes.Find<Gauge>()!.Owner, taps: 2));
    }

    [Fact]
    public void A_counter_with_nothing_to_count_says_its_number_once()
    {
        using var run = new GameRun(folder);
        run.Play();
        var apples = BkCounterMgr.Of(Model.Apple);
        apples.SetNb(17);

        Assert.Equal("Sound : 17", HeardAfterTaps(run, apples.Owner, taps: 2));
    }

    [Fact]
    public void A_price_that_is_too_high_is_spoken()
    {
        using var run = new GameRun(folder);
        run.Play();
        var price = MarketBubbleManager.Inst!.CreateBubbleIntIcon(8, Model.Coin, null, Camera.Main.Owner);
        price.SetDealPossible(false);

        Assert.Equal("Sound : 8", HeardAfterTaps(run, price.Owner, taps: 1));
    }

    /// <summary>The one number that is spoken within two seconds.</summary>
    static string HeardAfterTaps(GameRun run, SceneObject thing, int taps)
    {
        for (var i = 0; i < taps; i++)
            run.Game.Tap(thing);
        var heard = new HashSet<SceneObject>();
        for (var i = 0; i < 120; i++)
        {
            heard.UnionWith(run.Game.World.Scenes.FindAll<AudioSource>().Select(source => source.Owner));
            run.Game.Step();
        }
        return Assert.Single(heard, static sound => int.TryParse(sound.Get<AudioSource>()!.Clip!.Name, out _)).Name;
    }
}
