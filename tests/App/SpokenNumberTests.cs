using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale.Tests;

public sealed class SpokenNumberTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("spoken-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    public static TheoryData<string> Things => ["gauge", "counter", "price that is too high"];

    [Theory, MemberData(nameof(Things))]
    public void Whatever_says_its_number_says_all_of_it_before_it_begins_again_however_fast_it_is_tapped(string kind)
    {
        using var run = new GameRun(folder);
        run.Play();
        var thing = Show(kind, 4242, run.Game);

        var heard = new List<SceneObject>();
        for (var taps = 0; taps < 80; taps++)
        {
            run.Game.Tap(thing);
            run.Game.Step(); // a tap takes two frames, and the pause between two words may last one
            heard.AddRange(run.Game.World.Scenes.FindAll<AudioSource>().Where(static source => char.IsDigit(source.Clip!.Name[0]))
                .Select(static source => source.Owner).Except(heard).ToList());
        }

        Assert.Equal(["4000 LIAISON", "200 LIAISON", "42", "4000 LIAISON", "200 LIAISON"], heard.Select(static sound => sound.Name["Sound : ".Length..]));
    }

    public static TheoryData<string> Sellers => ["builders", "mole", "accountant", "miner"];

    [Theory, MemberData(nameof(Sellers))]
    public void Who_asks_a_price_that_is_too_high_leaves_it_to_the_price_to_say_so(string who)
    {
        using var child = Child.At(level: 5);
        ScTreasure.Inst!.BeeSwarmManager!.logicEnabled = false; // they would take the tap
        var seller = Meet(who, child);
        child.Game.Run(2);

        child.Tap(seller);
        child.Game.Run(0.3);

        Assert.DoesNotContain(child.Game.World.Scenes.FindAll<AudioSource>(), static source => char.IsDigit(source.Clip!.Name[0]));
    }

    static SceneObject Meet(string who, Child child)
    {
        child.GoTo(who switch { "builders" or "mole" => ScTreasure.StageChoice.Apple, "miner" => ScTreasure.StageChoice.Gold, _ => ScTreasure.StageChoice.Stone });
        switch (who)
        {
            case "builders":
                return child.Visit(HouseName.House5).House.Generator.Owner.Child("States/WaitingForBuilding");
            case "mole":
                HouseSteps.Home(HouseName.House1).Resume(HouseControllerState.WaitForBuyingGift, 0, default);
                return child.Visit(HouseName.House1).House.Mole.Owner;
            case "accountant":
                var accountant = StStage.Inst!.m_ToolMgr.m_Accountant!;
                accountant.m_Logic.m_State = GeneratorBase.State.Opened;
                accountant.ShowStateVisual();
                child.Game.Run(16);
                return accountant.m_GOOpened!;
            default:
                child.Game.GatherGold(MineChild.Mine.Played.GoldOnWall);
                return MineChild.Mine.Played.miner.Owner;
        }
    }

    static SceneObject Show(string kind, int number, HeadlessGame game)
    {
        switch (kind)
        {
            case "gauge":
                var bar = game.Add(new("Gauge", Camera.Main.Owner.Position.X, 4) { new AutoGauge() });
                game.Step(2);
                bar.Get<AutoGauge>()!.SetTimer(number);
                return bar.GetBelow<Gauge>()!.Owner;
            case "counter":
                BkCounterMgr.Of(Model.Apple).SetNb(number);
                return BkCounterMgr.Of(Model.Apple).Owner;
            default:
                var price = MarketBubbleManager.Inst!.CreateBubbleIntIcon(number, Model.Coin, null, Camera.Main.Owner);
                price.SetDealPossible(false);
                return price.Owner;
        }
    }
}
