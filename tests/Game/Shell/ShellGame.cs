using System.Numerics;
using Autofac;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A game without a window that has the curtain, and plain scenes in the place of the menu and the game.</summary>
sealed class ShellGame : IDisposable
{
    public readonly HeadlessGame Game;

    public ShellGame(bool withContent = false)
    {
        Game = new(
            static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance(),
            withContent ? ContentFolder.Find() : null);
        SoundTemplates.Define(World.Resources);
        LoadingScreen.DefineTemplates(World.Resources);
        World.Scenes.Define(LoadingScreen.Scene);
        Define(SceneNames.MainMenu);
        Define(SceneNames.Treasure);
        Game.Load(SceneNames.MainMenu);
    }

    public World World => Game.World;
    public string SceneName => World.Scenes.Active.Name;
    public LoadAnimRod? Curtain => World.Scenes.Find<LoadAnimRod>();

    public void Define(string scene, Func<SceneObject>? more = null) => World.Scenes.Define(new(scene, _ =>
        [new("Main Camera", z: -20) { new Camera() }, .. more == null ? [] : new[] { more() }]));

    /// <summary>Where a thing stands in the picture, from (0, 0) to (1, 1).</summary>
    public static Vector2 PlaceOf(SceneObject thing) => Camera.Main.WorldToViewport(thing.Position);

    public void Dispose() => Game.Dispose();
}
