using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// Plays the whole program as a child does: it looks, and moves the mouse. Everything that it does begins with a look at
/// where it is, so it can be asked again after the window was closed in the middle.
/// </summary>
sealed class Child : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("child-").FullName;

    /// <summary>Begins a new game from the menu.</summary>
    public Child()
    {
        Gathering = new() { [Model.Apple] = PickApples };
        Run = new(folder);
        Run.Play();
    }

    public GameRun Run { get; private set; }
    public HeadlessGame Game => Run.Game;

    /// <summary>How it comes by so many more of a resource, counted or not. Whoever tests another place adds its way.</summary>
    public Dictionary<Model, Action<int>> Gathering { get; }

    /// <summary>How often the game was started again.</summary>
    public int Restarts { get; private set; }

    public static StageChoice Shown => Inst!.GetCurrentStage();
    public static MapStage Map => Inst!.GetStage<MapStage>()!;
    public static DiamondStage Cave => Inst!.GetStage<DiamondStage>()!;
    public static DiamondProgressionManager Progress => DiamondProgressionManager.Inst!;

    /// <summary>Of all levels together.</summary>
    public static int Diamonds => Progress.levels.Take(Progress.level).Sum(static level => level.deals.Count) + Progress.achieved;

    public static int Owns(Model model) => BkCounterMgr.Of(model).GetNb();

    /// <summary>A child who has come so far on an earlier day and knows the map, where it now begins.</summary>
    public static Child At(int level, int achieved = 0, params (Model Model, int Count)[] wallet)
    {
        var child = new Child();
        foreach (var (model, count) in wallet)
            BkCounterMgr.Of(model).SetNb(count);
        child.StartAgain(change: status =>
        {
            status["m_CurrentStageChoice"] = (int)StageChoice.Map;
            (status["m_DataDiamondManager"]!["level"], status["m_DataDiamondManager"]!["achieved"]) = (level, achieved);
            (status["m_DataTutoMgr"]!["m_HasClickGoToMap"], status["m_DataTutoMgr"]!["m_MapVisitCounter"]) = (true, 9);
        });
        return child;
    }

    /// <summary>Closes the window, and later plays on.</summary>
    /// <param name="away">How long the game stays closed.</param>
    /// <param name="change">Changes the saved game meanwhile.</param>
    public void StartAgain(TimeSpan away = default, Action<JToken>? change = null)
    {
        var closed = Game.WallClock.Now;
        Game.World.Close();
        AssertNoComplaint();
        Run.Dispose();
        if (change != null)
        {
            var file = Path.Combine(folder, "data", "profile_auto.json");
            var saved = JObject.Parse(File.ReadAllText(file));
            change(saved["_data"]!["Status"]!);
            File.WriteAllText(file, saved.ToString());
        }
        Run = new(folder);
        Restarts++;
        Game.WallClock.Now = closed + away;
        Game.Load(SceneNames.Treasure);
        Run.WaitForGame();
        Game.Run(0.6);
    }

    /// <summary>Takes step after step until a goal is reached. After each sitting, whose seconds it draws, the window is closed, whatever is going on.</summary>
    public void PlayInSittings(Func<bool> goal, Action step, Func<double> sitting, int atMost = 100)
    {
        for (var sittings = 0; sittings < atMost; sittings++)
        {
            var bedtime = Game.Add(new("Bedtime") { new Bedtime(Clock.Time + sitting()) });
            try
            {
                while (!goal())
                {
                    step();
                    Game.Step();
                }
                bedtime.DestroyNow();
                return;
            }
            catch (GameFaultException e) when (e.InnerException is BedtimeException)
            {
                StartAgain();
            }
        }
        Assert.Fail($"The goal was not reached in {atMost} sittings.");
    }

    /// <summary>Watches until clouds, train and feast are over.</summary>
    public void Watch()
    {
        Game.Step(2);
        Game.RunUntil(static () => !Transition.IsPlayingCloudsTransition && !Cave.animating && !Progress.animating && !BkBasket.Inst!.m_IsClosing, atMost: 60);
        Game.Step(2);
    }

    /// <summary>By the map, and by whatever detour the game asks of a newcomer.</summary>
    public void GoTo(StageChoice stage)
    {
        Watch();
        for (var turns = 0; Shown != stage; turns++)
        {
            Assert.True(turns < 12, $"There is no way from {Shown} to {stage}.");
            if (Shown != StageChoice.Map)
                Leave();
            else
            {
                var bubbles = Inst!.MapBubbleManager!;
                Game.RunUntil(() => bubbles.BubblesEnabled || bubbles.BubbleEnabledException != StageChoice.Map);
                Enter(bubbles.GetBubble(bubbles.BubblesEnabled ? stage : bubbles.BubbleEnabledException)!.Owner);
            }
        }
    }

    /// <summary>To a dealer's stall in its market.</summary>
    public void GoTo(MarketDeal.Dealer dealer)
    {
        GoTo(StageChoice.Map);
        Enter(Map.GetShop(dealer)!.Owner);
    }

    /// <summary>Pans the map until something is in the middle, or as near to it as it goes.</summary>
    public void LookAt(SceneObject onMap)
    {
        for (var pans = 0; pans < 8 && Map.NavigationEnabled && Middle(onMap) is var place && (Math.Abs(place.X) > 3 || Math.Abs(place.Y) > 3); pans++)
        {
            var (grip, way) = (new Vector3(0, 1.2f, 0), Vector3.Clamp(-place, new(-3, -3, 0), new(3, 3, 0)));
            Game.Press(default);
            foreach (var point in (Vector3[])[grip, grip + way, grip + way]) // it rests before it lets go
            {
                Game.MoveTo(point);
                Game.Step();
            }
            Game.Release();
            Game.Run(0.3);
        }
    }

    /// <summary>Taps the middle of what can be touched of a thing.</summary>
    public void Tap(SceneObject thing) => Game.Tap(Middle(thing));

    /// <summary>Counts what it has gathered of a resource whose counter it can see.</summary>
    public void Count(Model model)
    {
        if (BkCounterMgr.Of(model).GetTotalUnknown() == 0)
            return;
        Game.RunUntil(() => BkCounterMgr.Of(model).m_IsVisible);
        Game.Tap(BkCounterMgr.Of(model).Owner);
        WorkAtBasket();
    }

    /// <summary>Taps a price that it can pay, and pays it in the basket.</summary>
    public void Pay(MarketBubble price)
    {
        Game.RunUntil(() => price.Owner.IsActiveInScene && price.m_DealIsPossible && Clock.Time > price.m_LastTimeClic + price.m_WaitAfterClic);
        Tap(price.Owner);
        WorkAtBasket();
    }

    /// <summary>Gathers and counts until it owns so much.</summary>
    public void SaveUp(Model model, int count)
    {
        var counter = BkCounterMgr.Of(model);
        if (count - counter.GetNb() - counter.GetTotalUnknown() is > 0 and var missing)
            Gathering[model](missing);
        if (counter.GetNb() < count && !counter.m_IsVisible)
            Gathering[model](0); // to where its counter is
        if (counter.GetNb() < count)
            Count(model);
    }

    /// <summary>From the first tree; it does not watch them ripen.</summary>
    public void PickApples(int count)
    {
        GoTo(StageChoice.Apple);
        var (tree, counter) = (AppleStage.Inst!.generatorManager!.m_LGenerator[0], BkCounterMgr.Of(Model.Apple));
        var goal = counter.GetTotalUnknown() + count;
        if (count > 0)
            this.WalkTo(tree.Owner);
        for (var rounds = 0; counter.GetTotalUnknown() < goal; rounds++)
        {
            Assert.True(rounds < count + 5, "No apple can be picked.");
            Game.WallClock.Advance(TimeSpan.FromSeconds(10));
            Game.Run(0.5);
            var apples = tree.GetLItemToCollect().Take(goal - counter.GetTotalUnknown()).ToList();
            apples.ForEach(apple => Game.Tap(apple.Owner));
            Game.Run(2.5);
            apples.ForEach(apple => Game.Tap(apple.Owner));
            Game.Run(1);
        }
    }

    /// <summary>Saves up for the next diamond, pays it, takes it from the guide and watches all that follows.</summary>
    public void WinDiamond()
    {
        Watch();
        var deal = Cave.deal!;
        if (Progress.state != DiamondProgressionManager.State.DealAgreed)
            SaveUp(deal.m_ModelNameCost, deal.m_Cost);
        if (Cave.deal == deal) // on its way a newcomer may have had to buy it already
            BuyDiamond();
    }

    /// <summary>Pays for the next diamond, which the guide then hands over.</summary>
    public void PayForDiamond()
    {
        GoTo(StageChoice.Diamond);
        if (Progress.state == DiamondProgressionManager.State.DealAgreed)
            return;
        if (Owns(Cave.deal!.m_ModelNameCost) < Cave.deal.m_Cost)
            Count(Cave.deal.m_ModelNameCost);
        Pay(Cave.BubbleDeal!);
    }

    public void TakeDiamond()
    {
        Game.RunUntil(static () => Cave.OffersDiamond);
        Tap(Cave.aubergine.Owner);
    }

    public void AssertNoComplaint() =>
        Assert.DoesNotContain(Game.Lines, static line => line.Level != LogLevel.Info && line.Exception is not BedtimeException);

    public void Dispose()
    {
        Run.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void BuyDiamond()
    {
        PayForDiamond();
        TakeDiamond();
        Watch();
    }

    void WorkAtBasket()
    {
        Assert.True(BkBasket.Inst!.m_IsOpen, "The basket has not opened.");
        var pupil = new Pupil(Game);
        pupil.Solve();
        pupil.WaitUntilClosed();
    }

    void Enter(SceneObject door)
    {
        Game.Step();
        LookAt(door);
        Tap(door);
        Game.RunUntil(static () => Shown != StageChoice.Map, atMost: 3);
        Watch();
    }

    /// <summary>Does what it takes to be let out of a stage, and taps the way to the map.</summary>
    void Leave()
    {
        if (Shown == StageChoice.Diamond && (Inst!.m_TutoGlobal.KeepsChildInCave || Progress.state == DiamondProgressionManager.State.DealAgreed))
            BuyDiamond();
        if (Shown == StageChoice.Map)
            return;
        if (ButGoToMap.Inst!.Owner.LocalScale == default)
            SaveUp(Model.Apple, 6);
        Game.RunUntil(static () => ButGoToMap.IsVisible);
        Game.Tap(ButGoToMap.Inst.Owner);
        Watch();
    }

    public static Vector3 Middle(SceneObject thing) => thing.GetBelow<Collider>() is { } shape ? new(shape.Bounds.Centre, 0) : thing.Position;

    /// <summary>Ends a sitting in the middle of whatever the child is doing: a fault leaves the step in which it happens.</summary>
    sealed class Bedtime(double time) : Component
    {
        protected override void OnLateFrame()
        {
            if (Clock.Time >= time)
                throw new BedtimeException();
        }
    }

    sealed class BedtimeException : Exception;
}
