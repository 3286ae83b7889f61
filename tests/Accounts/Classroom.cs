using Newtonsoft.Json.Linq;
using Quillfen.Accessibility;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Glocalization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The edition "classroom" without a window, standing in its first scene, on a data folder that outlives a restart.</summary>
public class Classroom : IDisposable, IVoice
{
    readonly Edition edition;
    readonly Action<ContainerBuilder>? install;

    /// <param name="change">Gets the section "accounts" of the shipped settings.</param>
    /// <param name="install">Runs last: what it binds replaces the edition's own.</param>
    public Classroom(Action<JToken>? change = null, Action<ContainerBuilder>? install = null) : this(Settings(change), install) { }

    protected Classroom(Edition edition, Action<ContainerBuilder>? install)
    {
        (this.edition, this.install) = (edition, install);
        Game = Start();
    }

    public HeadlessGame Game { get; private set; }
    public string Folder { get; } = Directory.CreateTempSubdirectory("classroom-").FullName;

    /// <summary>What the screen reader has said.</summary>
    public List<string> Spoken { get; } = [];

    public string Scene => Game.World.Scenes.Active.Name;
    public ISyncProfileManager Profiles => Resolve<ISyncProfileManager>();
    public IProfileSessionManager Sessions => Resolve<IProfileSessionManager>();
    public bool IsCovered => Game.World.Scenes.Find<Transitions.MonoTransitioner>() != null;

    public static Edition Settings(Action<JToken>? change = null)
    {
        var settings = JObject.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find(), "editions", "classroom.json")));
        change?.Invoke(settings["accounts"]!);
        return new("classroom", settings.ToString());
    }

    public T Resolve<T>() where T : notnull => Game.World.Scenes.Active.Scope.Resolve<T>();

    /// <summary>A local profile, as the management screen would make it.</summary>
    public IProfile Add(string name, string avatar = "avatar-fox")
    {
        var profile = new Profile(Guid.NewGuid().ToString(), name);
        profile.SetAvatar(avatar);
        profile.SetCulture(Resolve<LocaleManager>().CurrentLocaleUI.CultureInfo);
        profile.AddLocalGroup();
        Profiles.Add(profile);
        return profile;
    }

    /// <summary>Loads a scene anew, and lets it settle.</summary>
    public void Open(string scene)
    {
        Game.Load(scene);
        Game.Run(0.5);
    }

    /// <summary>Steps until a scene is shown and its cover has gone.</summary>
    public void WaitFor(string scene)
    {
        Game.RunUntil(() => Scene == scene && !IsCovered, atMost: 20);
        Game.Step(2);
    }

    public void Play(IProfile profile) => Finish(Sessions.Start(profile));

    /// <summary>Closes the window and opens it again.</summary>
    /// <param name="meanwhile">Happens while no game runs.</param>
    /// <param name="later">If given, the clock goes on from where it stood; else it is the first morning again.</param>
    public void Restart(Action? meanwhile = null, TimeSpan? later = null)
    {
        var now = Game.WallClock.Now + later;
        Game.Close();
        Game.Dispose();
        meanwhile?.Invoke();
        Game = Start(now);
    }

    /// <summary>Changes the language of the screens.</summary>
    public void Speak(string cultureName) => Resolve<LocaleManager>().SetLocaleUI(cultureName);

    /// <summary>Steps until work that needs only game time has ended, and fails as it does.</summary>
    public void Finish(Task task)
    {
        Game.RunUntil(() => task.IsCompleted, atMost: 20);
        task.GetAwaiter().GetResult();
    }

    public bool Logged(string text) => Game.Lines.Any(line => line.ToString().Contains(text));

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        try
        {
            Game.Dispose();
        }
        finally
        {
            Directory.Delete(Folder, recursive: true);
        }
    }

    Task<AudioClip?> IVoice.Speak(string text, string cultureName, int wordsPerMinute, CancellationToken token)
    {
        Spoken.Add(text);
        return Task.FromResult<AudioClip?>(new(text, 1));
    }

    HeadlessGame Start(DateTime? now = null)
    {
        var launch = new Launch(edition);
        var game = new HeadlessGame(launch.Install + install + (builder => builder.RegisterInstance<IVoice>(this).ExternallyOwned()), ContentFolder.Find(), Folder);
        game.WallClock.Now = now ?? game.WallClock.Now;
        game.IsServerAnswering = static () => WebRequest.Underway > Trouble.Held;
        launch.DefineScenes(game.World);
        game.Load(launch.FirstScene);
        game.Run(0.5);
        return game;
    }
}
