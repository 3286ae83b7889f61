using System.Globalization;
using System.Text;
using Autofac;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Persistence;
using Zumlo.Profiles;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// Children who play on two computers for random weeks, and whose network fails in every way. After each step the furthest game
/// that a child has ever saved lies on a disk or in the cloud. With a good network it gets there by itself, and in the end
/// the child finds it on both computers.
/// </summary>
public abstract class RandomWeeks : IDisposable
{
    sealed record Step(string Name, int Weight, Action Act, Func<bool>? IsPossible);

    /// <summary>Set TEST_SEED to the number that a failure names: it is played first.</summary>
    static readonly int firstSeed = int.Parse(Environment.GetEnvironmentVariable("TEST_SEED") ?? "1", CultureInfo.InvariantCulture);

    public static TheoryData<int> Few => [.. Enumerable.Range(firstSeed, 2)];
    public static TheoryData<int> Many => [.. Enumerable.Range(firstSeed + 2, 30)];

    /// <summary>After a failure a synchroniser leaves the server alone for a while.</summary>
    static readonly TimeSpan untilAllIsWell = TimeSpan.FromSeconds(20);

    static readonly string[] places = ["the left computer", "the right computer"];

    readonly string shelf = Directory.CreateTempSubdirectory("random-weeks-").FullName;
    readonly int seed;
    readonly Random chance;
    readonly List<Step> steps = [];
    readonly List<string> diary = [];
    DateTime goodSince;

    protected RandomWeeks(int seed)
    {
        (this.seed, chance) = (seed, new(seed));
        Cloud.Open().IsRelayed = true;
        Weather = new(Service);

        Add("plays on", 20, PlayOn, () => IsPlaying);
        Add("plays on, and the game is saved", 20, PlayOnAndSave, () => IsPlaying);
        Add("enters the forest", 5, EnterForest, () => IsPlaying && Bubble("Play") != null);
        Add("looks away for a moment", 3, () => LookAway(2));
        Add("looks away for a while", 3, () => LookAway(30));
        Add("plays on elsewhere, and comes back", 3, () => PlayElsewhere(isCutOff: false), () => IsPlaying);
        Add("is cut off, plays on elsewhere, and comes back with the network", 3, () => PlayElsewhere(isCutOff: true), () => IsPlaying);
        Add("plays on elsewhere, while the game stays open", 4, () => UseTablet(Playing!), () => IsPlaying);
        Add("closes the window, and opens it again", 3, () => Leave(Here, TimeSpan.FromMinutes(1)));
        Add("goes to the other computer", 6, () => Leave(1 - Here, TimeSpan.FromMinutes(5)));
        Add("comes back the next day", 3, () => Leave(chance.Next(2), TimeSpan.FromDays(1)));
        Add("loses the power, and starts again", 3, () => LosePower(Here));
        Add("loses the power, and goes to the other computer", 3, () => LosePower(1 - Here));
        Add("finds the disk full", 5, FillDisk, () => !IsDiskFull);
        Add("makes room on the disk", 15, MakeRoom, () => IsDiskFull);
        Add("has a good network again", 10, Mend, () => Weather.IsBad);
        Add("gets a bad network", 8, () => Note($"   {Weather.Spoil(chance, Servers)}"));
    }

    protected TestService Service { get; } = TestService.Fresh();
    protected Storage Cloud => Service.Get<Storage>();
    protected Weather Weather { get; }

    /// <summary>Nothing may fail for want of a network, or of room on the disk.</summary>
    protected bool IsAllWell => !Weather.IsBad && !IsDiskFull && Clock.UtcNow - goodSince > untilAllIsWell;

    /// <summary>Which computer is switched on.</summary>
    protected int Here { get; private set; }

    protected abstract HeadlessGame Game { get; }

    /// <summary>The data folder of the computer that is switched on.</summary>
    protected abstract string Folder { get; }

    /// <summary>The paths that can fail.</summary>
    protected abstract string[] Servers { get; }

    protected abstract IReadOnlyList<Player> Players { get; }

    /// <summary>Who plays at this moment.</summary>
    protected abstract Player? Playing { get; }

    protected abstract byte[]? InCloud(Player player);
    protected abstract void WriteToCloud(Player player, byte[] game, Dictionary<string, string> metadata);

    /// <summary>Closes the window, and opens it again once the work is done.</summary>
    protected abstract void Restart(Action meanwhile, TimeSpan later);

    /// <summary>Lets a child into the game. In a storm that may fail.</summary>
    protected abstract void SitDown(Player player);

    protected abstract void GetUp();

    protected bool IsDiskFull => Obstacles.Any(Directory.Exists);

    IEnumerable<string> Obstacles => Players.Select(player => Path.Combine(Folder, DataFolder.Saves, $"profile_{player.Id.Split(' ')[0]}.json.new"));

    bool IsPlaying => Playing != null && ProfileContextManager.Instance?.ProfileStatusManager != null;

    static ProfileStatusManager Status => ProfileContextManager.Instance!.ProfileStatusManager!;

    static Progress Now => new(Wealth, Status.Status.m_PlayerTotalTime);

    static float Wealth
    {
        get => IsInTreasure ? BkCounterMgr.Inst!.MaxCashEverHeld : Status.Status.m_DataBkCounterMgr.m_maxCashEverHeld;
        set
        {
            if (IsInTreasure)
                BkCounterMgr.Inst!.MaxCashEverHeld = value;
            else
                Status.Status.m_DataBkCounterMgr.m_maxCashEverHeld = value;
        }
    }

    static bool IsInTreasure => ScTreasure.Inst is { m_GameIsStarted: true };

    public virtual void Dispose()
    {
        GC.SuppressFinalize(this);
        Weather.Mend();
        Directory.Delete(shelf, recursive: true);
    }

    /// <param name="name">As the diary tells it, after the child's name.</param>
    /// <param name="weight">How often it happens, compared with others.</param>
    /// <param name="act">Does it.</param>
    /// <param name="isPossible">Null: always.</param>
    protected void Add(string name, int weight, Action act, Func<bool>? isPossible = null) => steps.Add(new(name, weight, act, isPossible));

    protected T Any<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

    /// <summary>Nothing but a bad network or a full disk may keep somebody out.</summary>
    protected void Excuse(string trouble)
    {
        if (!Weather.IsBad && !IsDiskFull)
            Assert.Fail($"{trouble}. There is: {string.Join(" | ", Game.Texts())}");
        Note($"   {trouble}");
    }

    protected void Note(string what) => diary.Add(what);

    public void Play(int count)
    {
        try
        {
            for (var i = 0; i < count; i++)
            {
                var step = Any([.. steps.Where(static one => one.IsPossible?.Invoke() != false).SelectMany(static one => Enumerable.Repeat(one, one.Weight))]);
                Note($"{i}. {Playing?.Name ?? "Somebody"} at {places[Here]} {step.Name}");
                step.Act();
                ExpectNothingLost();
            }
            ExpectGamesToArriveByThemselves();
            ExpectTheFurthestGameEverywhere();
        }
        catch (Exception e)
        {
            throw new InvalidOperationException($"TEST_SEED={seed} fails: {e.Message}\nThe last steps:\n{string.Join('\n', diary.TakeLast(25))}{(World.IsRunning ? $"\nThe log ends:\n{string.Join('\n', Game.Lines.TakeLast(25))}" : "")}", e);
        }
    }

    protected void Run(double seconds)
    {
        var until = Clock.RealTime + seconds;
        Until(() => Clock.RealTime >= until || Game.World.Application.IsPaused && (seconds -= HeadlessGame.FrameLength) < 0, (int)seconds + 1);
    }

    /// <summary>Steps until something holds. False: it takes too long.</summary>
    protected bool Until(Func<bool> condition, int seconds = 60)
    {
        for (var frame = 1; !condition(); frame++)
        {
            Weather.Step(frame);
            if (frame == seconds * 60)
                return false;
            Game.Step();
        }
        return true;
    }

    protected void Finish(Task task)
    {
        if (!Until(() => task.IsCompleted))
            throw new TimeoutException("This never ends.");
        task.GetAwaiter().GetResult();
    }

    /// <summary>Frames take next to no time, so who waits for the browser would give up at once on a busy machine. A bad network may hold it up.</summary>
    protected static void StandStillFor(Task browser) => SpinWait.SpinUntil(() => browser.IsCompleted || Trouble.Held > 0, TimeSpan.FromSeconds(60));

    protected SceneObject? Bubble(string name) => Game.World.Scenes.FindAll<BubbleChild>().Find(bubble => bubble.Owner.Name == name)?.Owner;

    void EnterForest()
    {
        Run(1);
        if (Bubble("Play") is { } bubble)
            Game.Tap(bubble);
        Until(() => IsInTreasure && Game.World.Scenes.Find<GOLoader>() == null, seconds: 10);
    }

    /// <summary>Not every day makes a child richer.</summary>
    void PlayOn()
    {
        Until(static () => ScTreasure.Inst == null || IsInTreasure);
        if (Now.Seconds < Playing!.SecondsBefore)
        {
            Status.Status.m_PlayerTotalTime = Playing.SecondsBefore;
            Status.Save();
            Status.Load();
        }
        var before = Now;
        Status.Status.m_PlayerName = Playing.Mark; // the game may be saved at any moment
        Wealth += chance.Next(3);
        Run(2 + chance.Next(3));
        Until(() => IsPlaying); // a further game may have come late, and begin anew
        if (!before.IsBehind(Now))
            Assert.Fail($"The game does not get on: it had {before}, and has {Now}");
        Status.Status.m_PlayerName = Playing.Mark;
        Status.Save();
        Playing.Unsaved = Now;
    }

    void PlayOnAndSave()
    {
        PlayOn();
        ScTreasure.Inst?.Save(false);
        Game.World.Scope.Resolve<DataStorageManager>().PersistChanges();
        Keep();
        Run(chance.Next(3));
    }

    /// <summary>From here on what the children have achieved must not be lost.</summary>
    protected void Keep()
    {
        if (IsDiskFull)
            return;
        foreach (var player in Players)
            (player.Furthest, player.Unsaved) = (player.Furthest.Or(player.Unsaved), default);
    }

    void LookAway(int seconds, Action? meanwhile = null)
    {
        Keep();
        if (IsPlaying && Status.Status.m_PlayerName == "")
            Status.Status.m_PlayerName = Playing!.Mark; // who only looks on for long enough has the furthest game too
        Game.World.SetPaused(true);
        Run(1);
        Game.WallClock.Advance(TimeSpan.FromSeconds(seconds));
        meanwhile?.Invoke();
        Game.World.SetPaused(false);
        Run(chance.Next(8));
    }

    /// <summary>With a good network the child goes on from there, although the last attempt to send the old game may still wait for an answer.</summary>
    void PlayElsewhere(bool isCutOff)
    {
        var player = Playing!;
        Run(10); // whoever has only just come back may still be given a further game
        if (isCutOff)
        {
            Weather.Unplug();
            PlayOnAndSave();
        }
        LookAway(60, () =>
        {
            if (isCutOff)
            {
                Weather.Unplug(isNoticed: false);
                Run(1);
                Mend();
            }
            UseTablet(player);
            Trouble.BreakOff(() =>
            {
                Game.World.SetPaused(false); // the game asks anew
                Game.Step(2);
            });
        });
        if (Weather.IsBad || IsDiskFull || !CanSend(player) || InCloud(player) is not { } game)
            return;
        var elsewhere = SavedGame.Read("in the cloud", Encoding.UTF8.GetString(game)).Progress;
        if (!Until(() => Playing == player && IsPlaying && !Now.IsBehind(elsewhere), seconds: 15) && CanSend(player))
            Assert.Fail($"{player.Name} had {elsewhere} elsewhere, and goes on here with {(IsPlaying ? Now : default)}");
    }

    /// <summary>Plays on a device that always has a network, and only knows what the cloud does.</summary>
    void UseTablet(Player player)
    {
        if (InCloud(player) is not { } game)
            return;
        var state = new JsonSerializor().Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(game))!;
        if (state.GetData().GetValueOrDefault(ProfileStatusManager.StorageKey) is not ProfileStatusManager.StatusInfo record)
            return;
        record.m_DataBkCounterMgr.m_maxCashEverHeld += chance.Next(3);
        record.m_PlayerTotalTime = Math.Max(record.m_PlayerTotalTime, player.SecondsBefore) + 30;
        record.m_PlayerName = player.Mark;
        var commit = new ProfileStateManager.Commit(state);
        WriteToCloud(player, commit.Data!, commit.Metadata);
        player.Furthest = player.Furthest.Or(new(record.m_DataBkCounterMgr.m_maxCashEverHeld, record.m_PlayerTotalTime));
    }

    /// <summary>Nobody's game can be written: what is saved waits in the program.</summary>
    void FillDisk()
    {
        foreach (var obstacle in Obstacles.Where(static path => !File.Exists(path)))
            Directory.CreateDirectory(obstacle);
    }

    /// <summary>Within half a minute all is written, whoever plays by then.</summary>
    void MakeRoom()
    {
        RemoveObstacles();
        Run(31);
        LookAway(2);
    }

    void RemoveObstacles()
    {
        foreach (var obstacle in Obstacles.Where(Directory.Exists))
            Directory.Delete(obstacle);
    }

    void Leave(int next, TimeSpan later)
    {
        RemoveObstacles(); // the end of the program is the last chance
        var (player, last) = (Playing, Playing?.Unsaved ?? default);
        var isGood = IsAllWell;
        Keep();
        Restart(() =>
        {
            if (isGood && player != null && !IsNameless(player) && last != default && (InCloud(player) is not { } game || SavedGame.Read("", Encoding.UTF8.GetString(game)).Progress.IsBehind(last)))
                Assert.Fail($"{player.Name} had {last} when the window was closed, and there is only: {string.Join(", ", GamesOf(player))}");
            SitAt(next);
        }, later);
    }

    /// <summary>The program ends without a word: the disk is as it was, and no more requests leave the computer.</summary>
    void LosePower(int next)
    {
        foreach (var player in Players)
            player.Unsaved = default;
        var disk = Path.Combine(shelf, "disk");
        Copy(Folder, disk);
        Weather.Unplug();
        Restart(() =>
        {
            Directory.Delete(Folder, recursive: true);
            Directory.Move(disk, Folder);
            RemoveObstacles();
            Mend();
            SitAt(next);
        }, TimeSpan.FromMinutes(2));
    }

    static void Copy(string from, string to)
    {
        Directory.CreateDirectory(to);
        foreach (var file in Directory.GetFiles(from))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)));
        foreach (var folder in Directory.GetDirectories(from))
            Copy(folder, Path.Combine(to, Path.GetFileName(folder)));
    }

    /// <summary>Only one game runs at a time in a test, so the computers take turns: the other's disk lies on the shelf.</summary>
    void SitAt(int next)
    {
        if (next == Here)
            return;
        Directory.Move(Folder, OnShelf(Here));
        Here = next;
        if (Directory.Exists(OnShelf(Here)))
            Directory.Move(OnShelf(Here), Folder);
        else
            Directory.CreateDirectory(Folder);
    }

    string OnShelf(int place) => Path.Combine(shelf, place.ToString(CultureInfo.InvariantCulture));

    void Mend()
    {
        Weather.Mend();
        goodSince = Clock.UtcNow;
    }

    void ExpectNothingLost()
    {
        foreach (var player in Players)
        {
            var games = GamesOf(player);
            foreach (var game in games)
                if (game.Mark != "" && game.Mark != player.Mark && game.Mark != player.Heirloom)
                    Inherit(player, game);
            // One without a mark was only looked at, and if it is inherited nobody can tell whose it was.
            var best = games.Where(static game => game.Mark != "").Aggregate(default(Progress), static (best, game) => best.Or(game.Progress));
            if (best.IsBehind(player.Furthest))
                Assert.Fail($"{player.Name} had {player.Furthest}, and now there is only: {string.Join(", ", games)}");
            player.Furthest = player.Furthest.Or(best);
        }
    }

    /// <summary>The one game that may change hands: somebody has played without a name, and a new child goes on. What it had elsewhere must still be there.</summary>
    void Inherit(Player heir, SavedGame game)
    {
        var nameless = Players.FirstOrDefault(player => player.Mark == game.Mark && IsNameless(player));
        if (nameless == null)
            Assert.Fail($"{heir.Name} had {heir.Furthest}, and has the game of {game.Mark}: {game}");
        Note($"   {heir.Name} goes on with {game.Mark}");
        heir.Heirloom = game.Mark;
        Forget(nameless);
    }

    /// <summary>The next game without a name is another one.</summary>
    protected void Forget(Player nameless) => (nameless.Mark, nameless.Furthest, nameless.Unsaved) = ($"{nameless.Id} {diary.Count}", default, default);

    protected virtual bool IsNameless(Player player) => false;

    List<SavedGame> GamesOf(Player player)
    {
        var games = new List<SavedGame>();
        foreach (var (place, folder) in FoldersOf(player))
            if (Path.Combine(folder, DataFolder.Saves, $"profile_{player.Id.Split(' ')[0]}.json") is var file && File.Exists(file))
                games.Add(SavedGame.Read($"on {places[place]}", File.ReadAllText(file)));
        if (InCloud(player) is { } game)
            games.Add(SavedGame.Read("in the cloud", Encoding.UTF8.GetString(game)));
        return games;
    }

    /// <summary>Where the player's game can lie.</summary>
    protected virtual IEnumerable<(int Place, string Folder)> FoldersOf(Player player) => [(Here, Folder), (1 - Here, OnShelf(1 - Here))];

    /// <summary>Whether this computer may write to the player's cloud now. Where the last answer was a refusal, nobody asks again.</summary>
    protected abstract bool CanSend(Player player);

    protected static bool IsRefused(IProfile profile, ISynchronizerManager<IProfile> synchronizers) =>
        synchronizers.TryGet(profile, out var cloud) && cloud.Game() is { IsRefused: true };

    /// <summary>Whoever sits down at another computer finds what was saved here, although somebody has left this one as it is, perhaps with the game open.</summary>
    void ExpectGamesToArriveByThemselves()
    {
        RemoveObstacles();
        if (IsPlaying && chance.Next(2) == 0)
        {
            Weather.Unplug();
            PlayOnAndSave();
        }
        Note("The network is good again, and nobody does anything.");
        Mend();
        var saved = Players.Where(CanSend).Select(player => (player, GamesOf(player).Find(game => game.Place == $"on {places[Here]}"))).ToArray();
        Run(240);
        foreach (var (player, game) in saved)
            if (game != null && CanSend(player) && !GamesOf(player).Exists(other => other.Place == "in the cloud" && !other.Progress.IsBehind(game.Progress)))
                Assert.Fail($"{player.Name}'s game has not been sent. There is: {string.Join(", ", GamesOf(player))}");
    }

    /// <summary>Once everybody has been everywhere with a good network, everything has arrived.</summary>
    void ExpectTheFurthestGameEverywhere()
    {
        Note("The network is good again.");
        Mend();
        for (var round = 0; round < 2; round++)
            for (var turn = 0; turn < 2; turn++)
            {
                Leave(1 - Here, TimeSpan.FromMinutes(5));
                foreach (var player in Players.Where(player => !IsNameless(player)))
                {
                    Note($"{player.Name} sits down at {places[Here]}");
                    SitDown(player);
                    Assert.Equal(player, Playing);
                    if (round == 1 && Now.IsBehind(player.Furthest))
                        Assert.Fail($"{player.Name} had {player.Furthest}, and finds {Now} at {places[Here]}. There is: {string.Join(", ", GamesOf(player))}");
                    GetUp();
                    ExpectNothingLost();
                }
            }
    }
}
