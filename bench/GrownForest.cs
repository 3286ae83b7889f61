using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The game scene as a child has it after many days: twelve trees full of apples.</summary>
static class GrownForest
{
    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Grow()
    {
        foreach (var tree in AppleStage.Inst!.generatorManager!.m_LGenerator)
            tree.Open();
        return true;
    }
}
