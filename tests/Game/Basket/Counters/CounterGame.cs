/*
 * Sets up a headless game with the treasure scene for tests of the basket and its counters. The
 * constructor defines the templates, adds camera, basket, bubbles and ground, then the root, and
 * returns only once the game has started, so tests can act at once. Whoever creates it must
 * dispose of it.
 */
using Autofac;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A started game scene with the closed basket, its counters and the bubbles, in front of empty stages.</summary>
sealed class CounterGame : IDisposable
{
    public readonly HeadlessGame Game = new(
        static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance(), ContentFolder.Find());

    /// <summary>
    /// Naming all stages as not integrated lets the game start without their contents.
    /// </summary>
    public readonly ScTreasure Root = new() { nonIntegratedStages = [.. Enum.GetValues<ScTreasure.StageChoice>()] };
    public readonly SceneObject Ground = new("Ground");

    public CounterGame()
    {
        TreasureScene.DefineTemplates(Game.World.Resources);
        Game.Add(GameScreen.MainCamera(BasketScene.Build()));
        Game.Add(BubbleTemplates.Factory());
        Game.Add(Ground);
        Game.Add(new("ScTreasure") { Root, new SceneObject("Island") { new TreasureGame.Island() }, new SceneObject("Forest") { new TreasureGame.Forest() } });
        Game.RunUntil(() => Root.m_GameIsStarted);
    }

    /// <summary>
    /// The item hangs below Ground, so a test can see from its children whether items are left
    /// over.
    /// </summary>
    public ItemBase Item(Model model, int column = 0, ItemBase.ModelType type = ItemBase.ModelType.Positiv, float x = 0) =>
        ModelBank.GetModel(model).CreateItem(Ground, new(x, 0, 0), column, type);

    /// <summary>How often this sound is playing now.</summary>
    public int Sounding(string name) => Game.World.Scenes.FindAll<AudioSource>().Count(source => source.Clip?.Name == name);

    public void Dispose() => Game.Dispose();
}
