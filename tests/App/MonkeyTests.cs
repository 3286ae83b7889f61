using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MapProgressionManager;
using static Quillfen.Tallyvale.Tests.Child;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A monkey and a child take turns at the whole program: whatever the one has done, the other finds a way on.</summary>
public sealed class MonkeyTests(ITestOutputHelper diary)
{
    const int Turns = 50;

    static readonly Dictionary<string, Entrance> entrances = new()
    {
        [Edition.Home] = Entrance.Home,
    };

    static readonly Dictionary<StageChoice, Action<Child>> gathering = new()
    {
        [StageChoice.Apple] = static child => child.SaveUp(Model.Apple, Has(Model.Apple) + 7),
        [StageChoice.Stone] = static child => child.SaveUp(Model.Stone, Has(Model.Stone) + 12),
        [StageChoice.Fish] = static child => child.SaveUp(Model.Fish, Has(Model.Fish) + 1),
        [StageChoice.Gold] = static child => child.DigGold(7),
    };

    static ToolManager[] Tools => [AppleToolManager.Inst!, StToolMgr.Inst!];

    public static MatrixTheoryData<string, int> Saves => new(entrances.Keys, [0, 1, 2, 3, 4, 5]);

    [Theory(Explicit = true), MemberData(nameof(Saves))]
    public void Whatever_a_monkey_does_nothing_fails_nothing_is_lost_and_a_child_can_play_on(string edition, int level)
    {
        var random = Luck.Of(level);
        using var child = new Child(entrances[edition]);
        Prepare(child, level, random);

        for (var turn = 0; turn < Turns; turn++)
        {
            Chance.Seed(random.Next());
            BeginSomething(child, random);
            diary.WriteLine($"Turn {turn} in {(IsInGame ? Shown : child.Game.World.Scenes.Active.Name)}");
            var monkey = new Monkey(child.Game, random.Next()) { Sights = () => Sights(child.Game.World) };
            for (var deeds = random.Next(random.Next(200)); deeds > 0 && !child.Game.World.Application.IsQuitting; deeds--)
            {
                monkey.Meddle();
                AssertCountersAreSound();
            }
            if (random.Next(3) == 0 || child.Game.World.Application.IsQuitting)
                child.StartAgain(away: TimeSpan.FromSeconds(Math.Pow(10, random.Next(7))));
            else
                monkey.LetGo();
            child.FindBack();
            AssertNothingIsOwedInVain();
            child.AssertNoComplaint();
        }

        child.SaveUp(Model.Apple, Has(Model.Apple) + 1);
        child.WinDiamond();
        child.StartAgain();
    }

    /// <summary>A child who can afford much of what its level has opened; at the first level, one who has only just begun.</summary>
    static void Prepare(Child child, int level, Random random)
    {
        if (level == 0)
            return;
        Progress.level = level;
        child.Game.Step(2);
        Progress.UpdateSave();
        (Inst!.m_TutoGlobal.m_HasClickGoToMap, Inst.m_TutoGlobal.m_MapVisitCounter) = (true, 9);
        for (var model = Model.Coin; model < Model.Diamond; model++)
            BkCounterMgr.Of(model).SetNb(random.Next(model is Model.Apple or Model.Stone ? 400 : 20, 200 * level + 400));
        BkCounterMgr.Of(Model.Coin).AddNb(level < Progress.levels.Count - 2 ? 0 : 60_000); // the finale is within its reach
        foreach (var tools in level is 3 or 5 ? Tools : [])
            tools.m_Packer!.m_Logic.m_State = tools.m_Accountant!.m_Logic.m_State = GeneratorBase.State.Opened;
        child.StartAgain();
    }

    /// <summary>The child sets out to do something that its level allows, and is called away in the middle of it.</summary>
    static void BeginSomething(Child child, Random random)
    {
        var opened = Enumerable.Range(0, Progress.level + 1).Select(static level => GetMapProgressionLevel(level)!).ToList();
        List<Action> deeds = [child.WinDiamond, () => child.GoTo(StageChoice.Map)];
        foreach (var stage in opened.SelectMany(static level => level.Stages))
            if (gathering.TryGetValue(stage, out var gather))
                deeds.Add(() => gather(child));
        foreach (var dealer in opened.SelectMany(static level => level.Shops))
            deeds.Add(dealer == MarketDeal.Dealer.Casino ? () => child.TurnWheel() : () => child.Trade(dealer, random.Next(dealer == MarketDeal.Dealer.Bees ? 1 : 2)));
        foreach (var house in HouseProgression.Table().Where(static house => house.houseDeal.m_ConstellationsRequired <= Progress.level))
            deeds.Add(() => child.TendHouse(house.houseName));
        var accountants = Tools.Select(static tools => tools.m_Accountant!).Where(static one => one.m_Logic.m_State == GeneratorBase.State.Opened).ToList();

        var (choice, deed) = (random.Next(12), deeds[random.Next(deeds.Count)]);
        if (choice == 0)
            OpenFirstScreen(child, passesGate: random.Next(2) == 0);
        else if (choice <= 2 && accountants.Count > 0)
            Hire(child, accountants[random.Next(accountants.Count)]);
        else
            child.PlayFor(60 * random.NextDouble(), () =>
            {
                for (; ; child.Game.Step())
                    deed();
            });
    }

    static void OpenFirstScreen(Child child, bool passesGate)
    {
        child.Reopen();
        if (!passesGate || child.Game.World.Scenes.Find<MenuBubble>() is not { } menu)
            return;
        child.Game.Tap(menu.m_BblParents.Owner);
        child.Game.Run(1);
        var gate = child.Game.World.Scenes.Find<AgeGatePopUpNum>()!;
        foreach (var digit in (int[])[gate.m_TestX, gate.m_TestY])
            child.Game.Tap(gate.m_LBT[digit - 1].Owner);
    }

    static void Hire(Child child, Accountant accountant)
    {
        child.GoTo(accountant is AppleAccountant ? StageChoice.Apple : StageChoice.Stone);
        if (accountant is AppleAccountant)
            child.WalkTo(accountant.Owner, aside: -3);
        child.Game.Run(15); // he rests between two jobs
        child.Tap(accountant.m_Bubble!.Owner);
    }

    internal static IEnumerable<Vector3> Sights(World world) =>
        world.Scenes.FindAll<Collider>().Where(static shape => shape.Enabled && shape.Owner.GetAbove<Utilities.Touchable>() != null).Select(static shape => shape.Bounds.Centre)
            .Concat(world.Scenes.FindAll<Control>().Where(static control => control.CanBeUsed).Select(static control => control.Owner.Position.AsVector2()))
            .Where(static place => Camera.Main.View.Contains(place)).Select(static place => new Vector3(place, 0));

    /// <summary>What a save adds to a counter is really there: as goods before a stall, a stake on the wheel or the price of an accountant at work.</summary>
    static void AssertNothingIsOwedInVain()
    {
        var goods = Inst!.Owner.GetAllBelow<MarketShop>(includeInactive: true).SelectMany(static shop => MarketSteps.Goods(shop.m_Dealer)).ToList();
        var working = Tools.Select(static tools => tools.m_Accountant!).Where(static one => one.MActionManager.GetNbAction() > 0).ToList();
        for (var model = Model.Coin; model < Model.Diamond; model++)
        {
            var owed = BkCounterMgr.Of(model).owed;
            Assert.Equal((model, goods.Where(item => item.GetModelName() == model).Sum(static item => (int)item.m_Value)), (model, owed.GetTotalUnknown()));
            Assert.InRange(owed.GetNb(), 0, working.Sum(one => one.m_CostModel == model ? one.m_CostNb : 0) + (model == Model.Gold && MarketSteps.Wheel.HoldsStake ? 1 : 0));
        }
    }

    /// <summary>A counted number that would fall below zero is a warning in the log.</summary>
    internal static void AssertCountersAreSound()
    {
        foreach (var counter in IsInGame ? BkCounterMgr.Inst!.m_ACounter : [])
            Assert.True(counter!.GetNbUnknownPerColumn().Concat(counter.owed.GetNbUnknownPerColumn()).Min() >= 0, $"{counter} is below zero.");
    }
}
