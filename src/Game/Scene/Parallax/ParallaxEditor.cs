namespace Quillfen.Tallyvale.Core.Parallax;

/// <summary>Places a piece of decor also while no game runs, for whoever arranges a landscape. Nothing in the game uses this file.</summary>
public sealed class ParallaxEditor : Component
{
    public static bool DoCompute;

    public ParallaxScript? Me;

    protected override void OnStarted() => Me ??= Get<ParallaxScript>();

    protected override void OnFrame()
    {
        if (DoCompute)
            Me?.RecomputePosition();
    }
}

/// <summary>Root of a scene in which landscapes are arranged.</summary>
public sealed class ScParallaxEdit : Component;
