using Quillfen.Tallyvale.Core;

namespace Quillfen.Tallyvale.Benchmark;

static class Generators
{
    /// <summary>Has a tree, a helper or a stall at work at once, without paying or waiting.</summary>
    public static void Open(this GeneratorBase generator)
    {
        generator.m_Logic.m_State = GeneratorBase.State.Opened;
        generator.ShowStateVisual();
    }
}
