namespace Quillfen.Tallyvale.Utilities;

/// <summary>Lets its object live for some seconds of game time.</summary>
public sealed class TimedAutodestroy : Component
{
    public double m_StartTime;
    public float m_Duration;

    protected override void OnStarted() => m_StartTime = Clock.Time;

    protected override void OnFrame()
    {
        if (Clock.Time > m_StartTime + m_Duration)
            Owner.DestroyNow();
    }
}
