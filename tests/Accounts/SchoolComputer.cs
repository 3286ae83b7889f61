using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.LoginAccess;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The edition "school" against the test service, on an empty data folder. Its log must hold no secret in the end.</summary>
public sealed class SchoolComputer(TestService service, Action<JToken>? change = null, Action<ContainerBuilder>? install = null)
    : Classroom(Settings(service, change), install), IDisposable
{
    public ILoginAccessController Login => Resolve<ILoginAccessController>();

    /// <summary>The settings file that the service offers, at the ports of this run.</summary>
    public static Edition Settings(TestService service, Action<JToken>? change = null)
    {
        service.Get<Storage>().Open();
        var settings = JObject.Parse(service.SettingsOf("school"));
        change?.Invoke(settings["accounts"]!);
        return new("school", settings.ToString());
    }

    /// <summary>All the way of somebody who has a class: a student ends in the game's menu, a grown-up in the main menu.</summary>
    public void SignIn(string person)
    {
        Board(person);
        if (service.School.People[person].Role != Role.Student)
        {
            Reach(AccountScenes.MainMenu);
            return;
        }
        Game.WaitFor(() => Scene != AccountScenes.Login || Shows("That’s me!"));
        if (Scene == AccountScenes.Login)
            Press("That’s me!");
        ReachGame();
    }

    /// <summary>Presses the person's carriage, and picks the person in the browser.</summary>
    public void Board(string person)
    {
        See("I am a student");
        var pages = Game.OpenedPages.Count;
        Press(service.School.People[person].Role switch { Role.Student => "I am a student", Role.Teacher => "I am a teacher", _ => "I am a parent" });
        Game.WaitFor(() => Game.OpenedPages.Count > pages);
        Game.Await(OAuthServer.Pick(Game.OpenedPages[^1], person));
    }

    /// <summary>Waits for a button with these words, and clicks it.</summary>
    public void Press(string words)
    {
        See(words);
        Game.Click(words);
    }

    public void TypeCode(string code)
    {
        Game.Run(0.7);
        Game.Type(code);
        Game.Click("Go");
    }

    /// <summary>Lets dialogs fade, and a change of scene that has begun come to its end.</summary>
    public void Linger()
    {
        var until = Clock.Time + 2;
        Game.WaitFor(() => Clock.Time > until && !IsCovered);
    }

    /// <summary>Waits for whichever scene of the game comes first.</summary>
    public void ReachGame()
    {
        Game.WaitFor(() => Scene != AccountScenes.Login);
        Reach(Scene);
    }

    /// <summary>Waits, in real time, until a scene is shown and its cover has gone.</summary>
    public void Reach(string scene)
    {
        Game.WaitFor(() => Scene == scene && !IsCovered);
        Game.Run(0.5);
    }

    /// <summary>Waits, in real time, until these words have faded in.</summary>
    public void See(string words)
    {
        try
        {
            Game.WaitFor(() => !IsCovered && Shows(words));
        }
        catch (TimeoutException)
        {
            Assert.Fail($"\"{words}\" does not come. There is: {string.Join(" | ", Game.Texts())}\n{string.Join('\n', Game.Lines.TakeLast(15))}");
        }
        Game.Run(0.5);
    }

    public bool Shows(string words) => Game.Texts().Exists(text => text.Contains(words));

    void IDisposable.Dispose()
    {
        Dispose();
        Assert.Empty(service.SecretsIn(string.Join('\n', Game.Lines)));
    }
}
