using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Tests;

public sealed class LongSessionTests
{
    const int Frames = 60;

    [Fact]
    public void Whatever_moves_smoothly_in_a_place_still_does_in_a_game_that_is_open_for_days()
    {
        using var saves = new SavedGames();
        var atFirst = SmoothThings(saves);

        saves.Leave();
        saves.Game.World.Step(TimeSpan.FromDays(20).TotalSeconds);
        var later = SmoothThings(saves);

        Assert.NotEmpty(atFirst);
        Assert.Empty(atFirst.Except(later));
    }

    /// <summary>By place and path, everything that moves, turns or changes its colour in nearly every frame.</summary>
    static HashSet<string> SmoothThings(SavedGames saves)
    {
        Chance.Seed(1);
        saves.Begin(RichGame.Kept("forest.json"));
        var (game, smooth) = (saves.Game, new HashSet<string>());
        foreach (var stage in ScTreasure.Inst!.m_StageChoiceMap.Keys.ToList())
        {
            ScTreasure.Inst.SetCurrentStage(stage);
            game.Run(1);
            var things = game.World.Scenes.FindAll<Visual>();
            var (looks, changes) = (things.ConvertAll(Look), new int[things.Count]);
            for (var frame = 0; frame < Frames; frame++)
            {
                game.Step();
                for (var i = 0; i < things.Count; i++)
                    if (things[i].IsAlive && Look(things[i]) is var look && look != looks[i])
                        (looks[i], changes[i]) = (look, changes[i] + 1);
            }
            smooth.UnionWith(things.Where((_, i) => changes[i] > 0.9 * Frames).Select(thing => $"{stage}: {thing.Owner.Path}"));
        }
        return smooth;

        static (Matrix4x4, Colour) Look(Visual visual) => (visual.Owner.Matrix, visual.Colour);
    }
}
