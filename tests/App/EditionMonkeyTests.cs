using Quillfen.AccountServices;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.Family;
using static Quillfen.Tallyvale.Tests.Child;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// The monkey at the screens around the game, also those behind a code or a gate. It may change the player, log out or delete a child,
/// so nobody asks for the same game afterwards: only that nothing fails, and that somebody who knows the codes gets back into one.
/// </summary>
public sealed class EditionMonkeyTests(ITestOutputHelper diary) : IDisposable
{
    const int Levels = 6, MostTries = 2000;

    /// <summary>What somebody who wants to play looks for, the best first. A teacher has no game, and must log out.</summary>
    static readonly string[] signposts = ["Play", "That’s me!", "login-car-student", "Log out", "Yes", "Close", "Back", "User Line"];

    readonly string folder = Directory.CreateTempSubdirectory("monkey-").FullName;
    GameRun? run;
    string lastPressed = "";

    HeadlessGame Game => run!.Game;

    public void Dispose()
    {
        run?.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Theory(Explicit = true)]
    [InlineData("classroom")]
    [InlineData("school")]
    [InlineData("family")]
    public void Whatever_a_monkey_does_around_the_game_nothing_fails_and_there_is_a_way_back_in(string name)
    {
        var (edition, random) = (Load(name), Luck.Of(name.Length));
        Start(edition);

        for (var turn = 0; turn < Levels; turn++)
        {
            for (var tries = 0; !IsInGame || Game.World.Modals.Top != null || Game.World.Scenes.Find<GOLoader>() != null; tries++)
            {
                Assert.True(tries < MostTries, $"There is no way on from {Game.World.Scenes.Active.Name}: {string.Join(" | ", Game.Texts())}");
                TrySomething(edition, random, wantsToPlay: true);
            }
            Progress.level = turn;
            Game.Step(2);
            Progress.UpdateSave();
            Meddle(edition, random);

            Restart(edition);
            for (var visits = 0; visits < 4; visits++)
            {
                for (var steps = random.Next(10); steps > 0; steps--)
                    TrySomething(edition, random, wantsToPlay: false);
                Meddle(edition, random);
            }
        }
    }

    static Edition Load(string name)
    {
        if (name != "school")
            return Edition.Load(name, ContentFolder.Find());
        var service = TestService.Fresh();
        service.Get<Storage>().Open();
        return new(name, service.SettingsOf(name));
    }

    void Meddle(Edition edition, Random random)
    {
        var monkey = new Monkey(Game, random.Next()) { Sights = () => MonkeyTests.Sights(Game.World) };
        for (var deeds = random.Next(80); deeds > 0 && !Game.World.Application.IsQuitting && Game.World.Visuals.MainCamera != null; deeds--)
        {
            monkey.Meddle();
            MonkeyTests.AssertCountersAreSound();
        }
        monkey.LetGo();
        if (Game.World.Application.IsQuitting)
            Restart(edition);
    }

    /// <summary>One move of a grown-up who knows every code but not the way: it answers what it is asked, and otherwise tries any button.</summary>
    void TrySomething(Edition edition, Random random, bool wantsToPlay)
    {
        var scenes = Game.World.Scenes;
        var bubbles = scenes.FindAll<BubbleChild>().FindAll(bubble => bubble.Owner.Name == "Play" == wantsToPlay);
        var controls = scenes.FindAll<Control>().FindAll(control => Game.World.Controls.IsInReach(control) && Camera.Main.View.Contains(control.Owner.Position.AsVector2()));
        diary.WriteLine($"{scenes.Active.Name}: {string.Join(", ", controls.Select(static control => control.Caption.Split('\n')[0]))}");
        if (Game.OpenedPages.FindLast(static page => page.Contains("/authorize")) is { } signIn)
            SignIn(signIn, lastPressed == "login-car-teacher" ? "teacher" : "mia");
        else if (scenes.Find<ParentsGateDialog>() is { IsWaitingForUser: true })
            Answer("1985", random);
        else if (scenes.FindAll<TeacherCodeView>().Exists(static keypad => keypad.Visible))
            Answer("90517", random);
        else if (controls.Find(static control => control is TextField { IsReadOnly: false }) is TextField field && random.Next(2) == 0)
        {
            Game.TypeInto(field, "Kim");
            Game.Strike(Key.Enter);
        }
        else if (bubbles.Count > 0 && Game.World.Modals.Top == null && random.Next(3) > 0)
        {
            Game.Strike(Key.Escape);
            Game.Tap(bubbles[random.Next(bubbles.Count)].Owner);
        }
        else if (controls.Count > 0)
        {
            var likely = signposts.SelectMany(words => controls.Where(control => control.Caption == words || control.Owner.Name == words)).FirstOrDefault();
            var chosen = wantsToPlay && likely != null && random.Next(2) == 0 ? likely : controls[random.Next(controls.Count)];
            lastPressed = chosen.Owner.Name;
            Game.Tap(chosen.Owner);
        }

        var until = Clock.Time + 0.8f;
        Game.WaitFor(() => Clock.Time > until || Game.World.Application.IsQuitting);
        if (Game.World.Application.IsQuitting)
            Restart(edition);
    }

    // What the monkey has typed before may spoil the answer: then the question is left, to be asked afresh.
    void Answer(string digits, Random random)
    {
        if (random.Next(4) == 0)
            Game.Strike(Key.Escape);
        else
            Game.Type(digits);
    }

    void SignIn(string page, string person)
    {
        Game.OpenedPages.Clear();
        var picked = OAuthServer.Pick(page, person);
        Game.WaitFor(() => picked.IsCompleted);
        _ = picked.Exception; // the monkey may have cancelled, and then nobody listens for the browser
    }

    void Restart(Edition edition)
    {
        Game.World.Close();
        var closed = run!;
        run = null;
        closed.Dispose();
        Start(edition);
    }

    void Start(Edition edition)
    {
        run = new(folder, edition);
        Game.IsServerAnswering = static () => WebRequest.Underway > 0;
    }
}
