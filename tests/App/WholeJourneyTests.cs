using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Tests.Child;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The game can be finished: by nothing but taps and strokes, and however often its window is closed.</summary>
public sealed class WholeJourneyTests(ITestOutputHelper diary)
{
    /// <summary>Something that the child wants, and one step towards it.</summary>
    sealed record Wish(string Name, Func<bool> IsGranted, Action Step);

    [Fact(Explicit = true)]
    public void A_new_child_trades_at_every_stall_fills_every_house_and_wins_all_21_diamonds()
    {
        using var child = new Child();
        var (random, won) = (Luck.Of(21), 0);
        var wishes = new Queue<Wish>(
        [
            Diamond(6),
            Trade(Dealer.Apple), House(HouseName.House1), Diamond(11),
            Trade(Dealer.Fish), Fishermen(4), Diamond(15),
            Trade(Dealer.Food), Trade(Dealer.Alea), Diamond(18),
            Trade(Dealer.Gold), Fishermen(8), Diamond(20),
            House(HouseName.House2), House(HouseName.House5), House(HouseName.House3), Trade(Dealer.Bees, slot: 1), Once("the wheel", () => child.TurnWheel()),
            new("the finale", static () => Progress.save.gameFinished, child.WinDiamond),
        ]);

        child.PlayInSittings(() => wishes.Count == 0, Step,
            sitting: () => 10 + 900 * random.NextDouble(), away: () => TimeSpan.FromHours(random.Next(2) * 24 * random.NextDouble()));
        child.StartAgain();

        Assert.InRange(child.Restarts, 11, 100);
        Assert.Equal((true, true, false), (Progress.save.gameFinished, Cave.m_GOTheEnd.Active, Inst!.IsModeEditorOrVexo));
        Assert.All(Enum.GetValues<Model>()[..^1], static model => Assert.Equal(Has(model), Belongings.Of(model)));
        child.AssertNoComplaint();

        void Step()
        {
            Assert.InRange(Diamonds, won - 1, won + 2); // one that was cut off is handed over again; a newcomer may be led to one on the way to another
            won = Diamonds;
            if (!wishes.Peek().IsGranted())
                wishes.Peek().Step();
            else
                diary.WriteLine($"Day {child.Game.WallClock.Now.DayOfYear}, sitting {child.Restarts + 1}, second {Clock.Time}: {wishes.Dequeue().Name}");
        }

        Wish Diamond(int count) => new($"{count} diamonds", () => Diamonds >= count, child.WinDiamond);
        Wish House(HouseName name) => new($"{name}", () => HouseSteps.IsComplete(name), () => child.TendHouse(name));
        Wish Trade(Dealer dealer, int slot = 0) => Once($"the {dealer} stall", () => child.Trade(dealer, slot));

        Wish Fishermen(int count) => new($"{count} fishermen", () => LakeChild.Fishermen[count - 1].m_Logic.m_State == GeneratorBase.State.Opened, () =>
        {
            child.SaveUp(Model.Coin, LakeChild.Fishermen.Find(static one => one.m_Logic.m_State != GeneratorBase.State.Opened)!.m_Logic.m_Cost);
            child.GoTo(StageChoice.Fish);
            child.Game.BuyFisherman();
        });
    }

    static Wish Once(string name, Action deed)
    {
        var isDone = false;
        return new(name, () => isDone, () =>
        {
            deed();
            isDone = true;
        });
    }
}
