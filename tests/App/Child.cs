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
sealed partial class Child : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("child-").FullName;
    readonly Entrance entrance;

    /// <summary>Begins a new game from the first screen, at home unless it is told otherwise.</summary>
    public Child(Entrance? entrance = null)
    {
        this.entrance = entrance ?? Entrance.Home;
        Run = new(folder, this.entrance.Edition);
        this.entrance.LeadIn(Run);
    }

    public GameRun Run { get; private set; }
    public HeadlessGame Game => Run.Game;

    /// <summary>How often the game was started again.</summary>
    public int Restarts { get; private set; }

    public static bool IsInGame => Inst is { m_GameIsStarted: true };
    public static StageChoice Shown => Inst!.GetCurrentStage();
    public static MapStage Map => Inst!.GetStage<MapStage>()!;
    public static DiamondStage Cave => Inst!.GetStage<DiamondStage>()!;
    public static DiamondProgressionManager Progress => DiamondProgressionManager.Inst!;

    /// <summary>Of all levels together.</summary>
    public static int Diamonds => Progress.levels.Take(Progress.level).Sum(static level => level.deals.Count) + Progress.achieved;

    public static int Owns(Model model) => BkCounterMgr.Of(model).GetNb();

    /// <summary>What the guide asks for a diamond of the given constellation.</summary>
    public static DiamondDeal PriceOf(int level, int diamond) => DiamondProgressionLevel.Table()[level].deals[diamond];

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

    /// <summary>Closes the window, and later plays on with all that it had.</summary>
    /// <param name="away">How long the game stays closed.</param>
    /// <param name="change">Changes the saved game meanwhile.</param>
    public void StartAgain(TimeSpan away = default, Action<JToken>? change = null)
    {
        var before = change == null && IsInGame ? Belongings.Now() : null;
        Reopen(away, change);
        if (entrance == Entrance.Home)
            Game.Load(SceneNames.Treasure); // PERF: many tests start again, and the curtain takes seconds
        else
            entrance.LeadIn(Run);
        Run.WaitForGame();
        Game.Run(0.6);
        before?.AssertKept();
    }

    /// <summary>Closes the window, and later opens it at the first screen.</summary>
    public void Reopen(TimeSpan away = default, Action<JToken>? change = null)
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
        Run = new(folder, entrance.Edition);
        Restarts++;
        Game.WallClock.Now = closed + away;
    }

    /// <summary>Takes step after step until a goal is reached. After each sitting, whose seconds it draws, the window is closed, whatever is going on.</summary>
    public void PlayInSittings(Func<bool> goal, Action step, Func<double> sitting, Func<TimeSpan>? away = null, int atMost = 100)
    {
        for (var sittings = 1; !PlayFor(sitting(), Play); sittings++)
        {
            Assert.True(sittings < atMost, $"The goal was not reached in {atMost} sittings.");
            StartAgain(away?.Invoke() ?? default);
        }

        void Play()
        {
            for (; !goal(); Game.Step())
                step();
        }
    }

    /// <summary>False if the time was over first: it has then stopped in the middle of a move.</summary>
    public bool PlayFor(double seconds, Action play)
    {
        var bedtime = Game.Add(new("Bedtime") { new Bedtime(Clock.Time + seconds) });
        try
        {
            play();
            return true;
        }
        catch (GameFaultException e) when (e.InnerException is BedtimeException)
        {
            return false;
        }
        finally
        {
            bedtime.DestroyNow();
        }
    }

    /// <summary>Takes over from somebody else: comes back into the game, and finishes a sum that was left open.</summary>
    public void FindBack()
    {
        Game.Run(3);
        Game.RunUntil(() => Game.World.Scenes.Find<GOLoader>() == null, atMost: 30);
        if (!IsInGame)
            entrance.LeadIn(Run);
        Game.RunUntil(static () => Pupil.Basket.m_IsOpen || !Pupil.Basket.IsOpenOrAskedToOpen(), atMost: 30);
        if (Pupil.Basket.m_IsOpen)
            new Pupil(Game).Solve();
        Watch();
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

    /// <summary>Taps again if a bee or a candy has taken the tap.</summary>
    public void TapUntil(SceneObject thing, Func<bool> isDone)
    {
        for (var taps = 0; !isDone(); taps++)
        {
            Assert.True(taps < 20, $"{thing} does not answer.");
            Game.Run(taps == 0 ? 0 : 0.3);
            Game.RunUntil(() => thing.IsActiveInScene);
            Tap(thing);
        }
    }

    /// <summary>Counts what it has gathered of a resource whose counter it can see.</summary>
    public void Count(Model model)
    {
        var counter = BkCounterMgr.Of(model);
        if (counter.GetTotalUnknown() == 0)
            return;
        Game.RunUntil(() => counter.m_IsVisible);
        TapUntil(counter.Owner, static () => Pupil.Basket.m_IsOpen);
        WorkAtBasket();
    }

    /// <summary>Taps a price that it can pay, and pays it in the basket.</summary>
    public void Pay(MarketBubble price)
    {
        Game.RunUntil(() => price.Owner.IsActiveInScene && price.m_DealIsPossible && Clock.Time > price.m_LastTimeClic + price.m_WaitAfterClic);
        TapUntil(price.Owner, static () => Pupil.Basket.m_IsOpen);
        WorkAtBasket();
    }

    /// <summary>Finishes the sum in the open basket, and sees that its counter then shows the result.</summary>
    public void WorkAtBasket()
    {
        var (pupil, counter) = (new Pupil(Game), Pupil.Basket.GetCurrentCounter());
        var result = counter.GetNb() + (-Pupil.Basket.m_DealSubstraction?.m_Cost ?? counter.GetTotalUnknown());
        pupil.Solve();
        pupil.WaitUntilClosed();
        Assert.Equal(result, counter.GetNb());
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
        for (var pulls = 0; !Cave.IsCameraInPlayableArea; pulls++) // somebody has dragged the cave away from the guide
        {
            Assert.True(pulls < 10, "There is no way back to the guide.");
            Game.Drag(Camera.Main.ViewportToWorld(new(0.3f, 0.9f)), Camera.Main.ViewportToWorld(new(0.7f, 0.9f)), seconds: 0.5);
            Game.Run(2);
        }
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
