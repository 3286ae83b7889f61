using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Tests.MarketSteps;

namespace Quillfen.Tallyvale.Tests;

// How it comes by each resource, in the cheapest way that its level has opened.
sealed partial class Child
{
    /// <summary>The levels that open the lake, the garden, the mine and the fairground.</summary>
    const int Lake = 2, Garden = 3, Mountain = 4, Fairground = 5;

    /// <summary>Counted or not.</summary>
    public static int Has(Model model) => Owns(model) + BkCounterMgr.Of(model).GetTotalUnknown();

    /// <summary>Gathers and counts until it owns so much.</summary>
    public void SaveUp(Model model, int count)
    {
        for (var tries = 0; Has(model) < count; tries++)
        {
            Assert.True(tries < 1000, $"There is no way to {count} {model}.");
            Gather(model, count - Has(model));
        }
        if (Owns(model) >= count)
            return;
        if (!BkCounterMgr.Of(model).m_IsVisible)
            GoToCounterOf(model);
        Count(model);
    }

    /// <summary>From the first tree; it does not watch them ripen.</summary>
    public void PickApples(int count)
    {
        GoTo(StageChoice.Apple);
        var (tree, goal) = (AppleStage.Inst!.generatorManager!.m_LGenerator[0], Has(Model.Apple) + count);
        for (var rounds = 0; Has(Model.Apple) < goal; rounds++)
        {
            Assert.True(rounds < 2 * (count + ApplePacker.Capacity), "No apple can be picked."); // bees take some of the taps
            this.WalkTo(tree.Owner);
            Game.WallClock.Advance(TimeSpan.FromSeconds(10));
            Game.Run(0.5);
            var apples = tree.GetLItemToCollect().Take(goal - Has(Model.Apple)).ToList();
            apples.ForEach(apple => Game.Tap(apple.Owner));
            Game.Run(2.5);
            apples.ForEach(apple => Game.TapOneOf([apple.Owner]));
            Game.Run(1);
            if (AppleToolManager.Inst!.PackerIsOpen())
                EmptyPacker(AppleToolManager.Inst.m_Packer!);
        }
    }

    /// <summary>Stops at a miner who is too dear, and saves up for him.</summary>
    public void DigGold(int missing)
    {
        GoTo(StageChoice.Gold);
        if (Game.GatherGold(missing) < missing)
            SaveUp(MineChild.Mine.Played.diggingDoorCostModel, MineChild.Mine.Played.diggingDoorCost);
    }

    void EmptyPacker(ApplePacker packer)
    {
        if (packer.LyingTens.Any() && !Game.TapOneOf(packer.LyingTens.Select(static ten => ten.Owner)))
            this.WalkTo(packer.Owner, aside: 2);
        Game.RunUntil(() => !Game.TapOneOf(packer.LyingTens.Select(static ten => ten.Owner)) && !packer.LyingTens.Any());
    }

    /// <summary>Comes nearer to so many more, or makes ready what it takes to get them.</summary>
    void Gather(Model model, int missing)
    {
        switch (model)
        {
            case Model.Apple: PickApples(missing); break;
            case Model.Stone: BreakStones(missing); break;
            case Model.Fish: GoTo(StageChoice.Fish); Game.CatchFish(missing); break;
            case Model.Bees: GoTo(StageChoice.Fish); Game.CatchBees(missing); break;
            case Model.FoodA: BuyInBulk(Dealer.Food, 0, missing); break;
            case Model.FoodC: BuyInBulk(Dealer.Food, 1, missing); break;
            case Model.FoodB: BuyInBulk(Dealer.Food, 2, missing); break;
            case Model.Coin: EarnCoins(missing); break;
            case Model.Gold: WinGold(missing); break;
            default: throw new ArgumentException($"{model} cannot be had at will.", nameof(model));
        }
    }

    void GoToCounterOf(Model model)
    {
        if (model is Model.FoodA or Model.FoodB or Model.FoodC)
            this.Visit(Dealer.Food);
        else
            GoTo(model switch { Model.Stone => StageChoice.Stone, Model.Fish => StageChoice.Fish, Model.Gold => StageChoice.Gold, _ => StageChoice.Apple });
        if (model == Model.Gold)
            Game.EnterMine();
    }

    void BreakStones(int missing)
    {
        GoTo(StageChoice.Stone);
        var lacking = missing - Game.GatherStones(missing);
        if (lacking > 0) // apples for all the tortoises on the way
            SaveUp(Model.Apple, DesertSteps.Tortoise.m_Logic.m_Cost * (1 + lacking / StStage.MostStones));
    }

    void EarnCoins(int missing)
    {
        if (Progress.level >= Mountain)
            BuyInBulk(Dealer.Gold, missing > 1000 ? 2 : 0, missing);
        else if (Progress.level >= Garden)
            this.Trade(Dealer.Alea, BetterOffer(Dealer.Alea, 0, 1));
        else if (Progress.level >= Lake)
            BuyInBulk(Dealer.Fish, 1, missing);
        else
            BuyInBulk(Dealer.Apple, missing > 1 ? 1 : 0, missing);
    }

    void WinGold(int missing)
    {
        if (Progress.level < Fairground || Has(Model.Gold) == 0)
            DigGold(Progress.level < Fairground ? missing : 1);
        else if (BetterOffer(Dealer.Bees, 1, 2) is var slot && Has(Model.Candy) >= Offer(Dealer.Bees, slot).m_Cost)
            this.Trade(Dealer.Bees, slot);
        else
            this.TurnWheel();
    }

    /// <summary>Saves up for all the trades that it will take, and makes the first.</summary>
    void BuyInBulk(Dealer dealer, int slot, int missing)
    {
        this.Build(dealer);
        var offer = Offer(dealer, slot);
        SaveUp(offer.m_ModelNameCost, offer.m_Cost * (int)Math.Ceiling((double)missing / offer.m_Gain));
        this.Trade(dealer, slot);
    }

    static int BetterOffer(Dealer dealer, params int[] slots) => slots.MaxBy(slot => (double)Offer(dealer, slot).m_Gain / Offer(dealer, slot).m_Cost);
}
