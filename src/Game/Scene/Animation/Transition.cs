using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Covers the screen with ten clouds, changes the stage behind them and lets them fly away.</summary>
public sealed class Transition : Component
{
    public enum State { NoTransition = 0, StartTransition = 1, EndTransition = 2 }

    public static Transition? Inst;

    public StageChoice m_Goal;
    public State m_State;

    /// <summary>True from the first cloud to the last: taps are ignored meanwhile.</summary>
    public static bool IsPlayingCloudsTransition => Inst is { m_State: not State.NoTransition };

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    /// <summary>The only way to change the stage. While the clouds are up, the first goal wins.</summary>
    public static void GoTo(StageChoice goal) => throw new NotImplementedException();
}
