using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Each edition in the real window, from its first screen on.</summary>
public sealed class EditionTests(Easel easel) : IClassFixture<Easel>, IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("edition-").FullName;

    public static TheoryData<string> Editions => ["home", "classroom", "school", "family"];

    static BkCounter Apples => BkCounterMgr.Of(Model.Apple);
    static BkBasket Basket => BkBasket.Inst!;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory(Explicit = true), MemberData(nameof(Editions))]
    public async Task A_counted_apple_is_still_there_at_the_next_start(string name)
    {
        var edition = Edition.Load(SettingsOf(name), ContentFolder.Find());

        await WatchedWindow.Play(easel, edition, folder, async window =>
        {
            await Register(window, name);
            await EnterForest(window);
            await CountAnApple(window);
        });

        await WatchedWindow.Play(easel, edition, folder, async window =>
        {
            await EnterForest(window);
            Assert.Equal((1, 0), (Apples.GetNb(), Apples.GetTotalUnknown()));
        });
    }

    [Fact(Explicit = true)]
    public void Every_scene_opens_by_its_name_without_a_fault()
    {
        using var screen = new VirtualScreen();
        var opened = new HashSet<string>();
        foreach (var edition in Editions.Select(row => SettingsOf(row.Data)))
        {
            var log = Path.Combine(Edition.Load(edition, ContentFolder.Find()).DataFolderIn(""), "log.txt");
            foreach (var scene in PlayedGame.ScenesOf(screen, edition).Where(opened.Add))
            {
                using var game = new PlayedGame(screen, scene, edition);
                Thread.Sleep(1500);
                game.Close();

                Assert.Equal((scene, 0), (scene, game.End()));
                Assert.NotEqual("", game.Saved(log));
                Assert.DoesNotMatch("Error:|Fault:", $"{scene}: {game.Saved(log)}");
            }
        }
        Assert.Superset(new HashSet<string> { SceneNames.Treasure, "Gallery", "ScLoginAccess", "ZumloFamilyAppsHub" }, opened);
    }

    [Fact(Explicit = true)]
    public Task A_window_that_is_left_paints_now_and_then_and_a_minimised_one_never() => easel.OnItsThread(() =>
    {
        using var game = new HeadlessGame();
        game.Add(new("Camera", z: -20) { new Camera() });
        WatchedWindow.ForgetEarlierWindows();
        using var window = new CountingWindow(game.World);
        var (left, minimised) = (0, 0);
        var script = Script();

        Assert.True(window.Play());

        script.GetAwaiter().GetResult();
        Assert.InRange(left, 2, 10);
        Assert.Equal(0, minimised);

        async Task Script()
        {
            var screen = easel.Screen;
            var id = "";
            await After.Until(() => (id = screen.Do("search", "--onlyvisible", "--name", "^Counted$")) != "");
            game.World.SetPaused(true);
            left = await CountPictures();
            screen.Do("windowunmap", id);
            await Updates(20);
            minimised = await CountPictures();
            game.World.Application.Quit();
        }

        async Task<int> CountPictures()
        {
            var before = window.Pictures;
            await Updates(90);
            return window.Pictures - before;
        }

        Task Updates(int count) => After.Until(() => --count < 0);
    });

    /// <summary>The shipped edition; for a school, which is shipped without addresses, the file of the test service.</summary>
    string SettingsOf(string name)
    {
        if (name != "school")
            return name;
        var (service, file) = (TestService.Fresh(), Path.Combine(folder, "school.json"));
        service.Get<Storage>().Open();
        File.WriteAllText(file, service.SettingsOf(name));
        return file;
    }

    /// <summary>What a grown-up, or a student, does once.</summary>
    static async Task Register(WatchedWindow window, string edition)
    {
        switch (edition)
        {
            case "classroom":
                await window.Click("Profiles");
                await window.Type("2580");
                await window.Click("New profile");
                await window.Type("Ann");
                await window.Click("Done");
                await window.Until(() => window.InReach("New profile") != null);
                await window.Click("Back");
                break;
            case "school":
                await window.Click("I am a student");
                await window.Until(() => window.Game.OpenedPages.Count > 0);
                (await OAuthServer.Pick(window.Game.OpenedPages[^1], "mia")).Dispose();
                break;
            case "family":
                await window.Until(() => window.Game.Texts().Contains("For grown-ups"));
                await After.Seconds(2);
                await window.Type("1985");
                await window.Click("Nickname");
                await window.Type("Mila");
                await window.Click("Done");
                break;
        }
    }

    /// <summary>Says yes to whatever asks who plays, and takes the large bubble of the game's menu.</summary>
    static async Task EnterForest(WatchedWindow window)
    {
        var scenes = window.Game.World.Scenes;
        while (true)
        {
            await window.Until(() => IsUncovered() && (IsInForest() || Button() != null || Bubble() != null));
            await After.Seconds(1.5f);
            if (IsInForest())
                return;
            if (Button() is { } words)
                await window.Click(words);
            else if (IsUncovered() && Bubble() is { } bubble)
                await window.Stroke([bubble.Owner.Position]);
            await After.Seconds(1);
        }

        bool IsUncovered() => scenes.Find<GOLoader>() == null && window.Game.World.Modals.Top is not { Level: > ModalLevel.Dialog };
        bool IsInForest() => ScTreasure.Inst is { m_GameIsStarted: true, m_ImageHideStart.Active: false };
        string? Button() => Array.Find(["Play", "That’s me!"], words => window.InReach(words) != null);
        BubbleChild? Bubble() => scenes.FindAll<BubbleChild>().Find(static bubble => bubble.Owner.Name == "Play");
    }

    static async Task CountAnApple(WatchedWindow window)
    {
        var tree = AppleStage.Inst!.generatorManager!;
        await window.Until(() => tree.CountProductionToCollect() > 0);
        var apple = tree.GetLItemToCollect()[0];
        await window.Stroke([apple.GetPos()]);
        await After.Seconds(3);
        await window.Stroke([apple.GetPos()]);
        await After.Seconds(1.5f);
        await window.Stroke([Apples.Owner.Position]);

        await window.Until(Basket.IsOpen);
        await After.Seconds(1);
        var trays = Basket.GetLevel().m_TrayMgr;
        var (from, to) = (Assert.Single(trays[0, 1].itemManager.items).GetPos(), trays.GetChest(0).trayObject.Position);
        await window.Stroke(Enumerable.Range(0, 11).Select(step => Vector3.Lerp(from, to, step / 10f)));

        var area = Basket.m_ADrawLetter[0].m_DrawArea;
        await window.Until(() => Basket.IsTracing && area.IsAnimTutorFinished());
        await window.Stroke(area.m_CurrentLetter.m_LStroke[0].m_LPntSpline.Select(point => area.Owner.ToWorld(new(point, 0))));
        await window.Until(static () => Apples.GetNb() == 1 && !Basket.m_IsOpen);
    }

    sealed class CountingWindow(World world) : GameWindow(world, "Counted")
    {
        public int Pictures { get; private set; }

        protected override void Draw(Microsoft.Xna.Framework.GameTime gameTime)
        {
            Pictures++;
            base.Draw(gameTime);
        }
    }
}
