using Autofac;
using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

/// <summary>One computer of a family: the family edition without a window, in a data folder that lasts over restarts.</summary>
public sealed class Household : IDisposable
{
    /// <summary>A first scene in which no flow runs, for tests of the services alone.</summary>
    public const string EmptyScene = "Empty";

    readonly string folder = Directory.CreateTempSubdirectory("household-").FullName;
    readonly TestService? service;
    HeadlessGame? game;

    /// <summary>The edition as it is shipped, or as a test changes it.</summary>
    /// <param name="start">False leaves time to set more before <see cref="Restart"/>.</param>
    public Household(Action<JObject>? change = null, string? scene = null, bool start = true)
        : this(null, File.ReadAllText(Path.Combine(ContentFolder.Find(), "editions", "family.json")), change, scene, start) { }

    Household(TestService? service, string json, Action<JObject>? change, string? scene, bool start)
    {
        (this.service, Settings, Scene) = (service, JObject.Parse(json), scene);
        change?.Invoke(Settings);
        if (start)
            Restart();
    }

    public HeadlessGame Game => game ?? throw new InvalidOperationException("The game has not been started.");
    public ZumloFamilyManager Manager => Game.World.Scope.Resolve<ZumloFamilyManager>();
    public TestService Service => service ?? throw new InvalidOperationException("As shipped, the edition has no server.");

    // These count from the next start on.
    public JObject Settings { get; }
    public string? Scene { get; set; }
    public string Language { get; set; } = "en";
    public string Link { get; set; } = "";
    public TestSettings TestSettings { get; } = new();

    public bool IsOnline { get; set; } = true;

    /// <summary>Shared with the sister apps on this device.</summary>
    public ISharedLoginStorage Keystore { get; set; } = new SharedLoginStorage();

    /// <summary>The preferences on the disk, for a game that is closed.</summary>
    public Preferences Stored => new(Path.Combine(folder, "preferences.json"));

    public string Folder => folder;
    public string Shown => Game.World.Scenes.Active.Name;

    /// <summary>Against the test service: a fresh one, or the one that another computer uses.</summary>
    public static Household Online(Action<JObject>? change = null, string? scene = null, bool start = true, TestService? service = null)
    {
        service ??= TestService.Fresh();
        return new(service, service.SettingsOf("family"), change, scene, start);
    }

    /// <summary>Closes the window if it is open, and opens it again at the first scene. No run may have logged a secret.</summary>
    /// <param name="later">How long it stays closed.</param>
    /// <param name="meanwhile">Happens while no game runs.</param>
    public void Restart(TimeSpan later = default, Action? meanwhile = null)
    {
        var now = game?.WallClock.Now;
        Close();
        meanwhile?.Invoke();
        var launch = new Launch(new("family", Settings.ToString()), Scene);
        game = new(builder =>
        {
            builder.RegisterInstance(TestSettings);
            builder.RegisterInstance(Keystore);
            launch.Install(builder);
        }, ContentFolder.Find(), folder, language: Language);
        game.IsServerAnswering = static () => WebRequest.Underway > Trouble.Held;
        game.WallClock.Now = (now ?? game.WallClock.Now) + later;
        (game.World.Application.LaunchUrl, game.World.Application.IsInternetReachable) = (Link, () => IsOnline);
        game.World.Scenes.Define(new(EmptyScene, static _ => [new("Main Camera", z: -20) { new Camera() }]));
        launch.DefineScenes(game.World);
        game.Load(launch.FirstScene);
    }

    public void Close()
    {
        var closed = game;
        game = null;
        closed?.Close();
        closed?.Dispose();
        Assert.Empty(service?.SecretsIn(string.Join('\n', closed?.Lines ?? [])) ?? []);
    }

    /// <summary>Until the scene is there and no cover lies over it.</summary>
    public void WaitForScene(string name) => Game.WaitFor(() => Shown == name && Game.World.Scenes.Find<SceneTransitioner>() == null);

    /// <summary>Until these words can be read, and what carries them has faded in.</summary>
    public void WaitForText(string words)
    {
        Game.WaitFor(() => Game.Texts().Any(text => text.Contains(words)) && Game.World.Scenes.Find<SceneTransitioner>() == null);
        Game.Run(0.6);
    }

    /// <summary>Taps a bubble of the game's main menu.</summary>
    public void TapBubble(string name)
    {
        WaitForScene(SceneNames.MainMenu);
        Game.Run(1);
        Game.Tap(Game.World.Scenes.FindAll<BubbleChild>().Find(bubble => bubble.Owner.Name == name)!.Owner);
    }

    public void PassGate()
    {
        WaitForText("For grown-ups");
        Game.Type("1985");
    }

    /// <summary>Plays the browser: waits for the next page that the game opens, and picks a person on it. Answers with its address.</summary>
    public string AnswerBrowser(string person)
    {
        Game.WaitFor(() => Game.OpenedPages.Count > 0);
        var page = Game.OpenedPages[^1];
        Game.OpenedPages.Clear();
        Game.Await(OAuthServer.Pick(page, person)).Dispose();
        return page;
    }

    /// <summary>Waits for a button, and clicks it.</summary>
    public void Press(string words)
    {
        Game.WaitFor(() => Game.Texts().Contains(words) && Game.World.Scenes.Find<SceneTransitioner>() == null);
        Game.Run(0.6);
        Game.Click(words);
        Game.Run(0.3);
    }

    /// <summary>From the tree, and means it.</summary>
    public void LogOut()
    {
        Press("Log out\nparent@school.example");
        Press("OK");
    }

    public bool Logged(string text) => Game.Lines.Any(line => line.ToString().Contains(text));

    public void Dispose()
    {
        Close();
        Directory.Delete(folder, recursive: true);
    }
}
