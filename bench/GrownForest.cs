using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The game scene as a child has it after many days: twelve trees full of apples.</summary>
static class GrownForest
{
    public const string Name = "Grown forest";

    /// <summary>False as long as the game has not begun.</summary>
    public static bool Grow()
    {
        if (ScTreasure.Inst is not { m_GameIsStarted: true })
            return false;
        foreach (var tree in AppleStage.Inst!.generatorManager!.m_LGenerator)
        {
            tree.m_Logic.m_State = GeneratorBase.State.Opened;
            tree.ShowStateVisual();
        }
        return true;
    }
}
