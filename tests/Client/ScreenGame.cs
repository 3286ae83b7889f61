using Autofac;
using Quillfen.Accessibility;
using Vexo.Glocalization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A headless game with all that screens stand on: content, locales, scene loaders, a screen reader and a camera.</summary>
public sealed class ScreenGame : IDisposable, IVoice
{
    /// <param name="install">Runs first: locale settings that it binds replace those of the account screens.</param>
    public ScreenGame(Action<ContainerBuilder>? install = null, AccessibilityInstaller.Settings? reader = null, string? dataFolder = null)
    {
        Game = new(builder =>
        {
            install?.Invoke(builder);
            AccountLocales.Installer().Install(builder);
            SceneContextLoader.Bind(builder);
            builder.RegisterInstance<IVoice>(this).ExternallyOwned();
            builder.RegisterModule(new AccessibilityInstaller(reader ?? new() { isReaderEnabled = true }));
        }, ContentFolder.Find(), dataFolder);
        Game.Add(new("Camera", z: -20) { new Camera() });
    }

    public HeadlessGame Game { get; }

    /// <summary>What the screen reader has said.</summary>
    public List<string> Spoken { get; } = [];

    public T Resolve<T>() where T : notnull => Game.World.Scope.Resolve<T>();

    /// <summary>Brings objects to life and plays their first frame.</summary>
    public void Show(params SceneObject[] roots)
    {
        foreach (var root in roots)
            Game.Add(root);
        Game.Step();
    }

    /// <summary>Changes the language of the screens.</summary>
    public void Speak(string cultureName) => Resolve<LocaleManager>().SetLocaleUI(cultureName);

    /// <summary>Steps until work that needs only game time has ended, and fails as it does.</summary>
    public void Finish(Task task)
    {
        Game.RunUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    public T Finish<T>(Task<T> task)
    {
        Finish((Task)task);
        return task.Result;
    }

    public bool Logged(string text) => Game.Lines.Any(line => line.ToString().Contains(text));

    public void Dispose() => Game.Dispose();

    Task<AudioClip?> IVoice.Speak(string text, string cultureName, int wordsPerMinute, CancellationToken token)
    {
        Spoken.Add(text);
        return Task.FromResult<AudioClip?>(new(text, 1));
    }
}
