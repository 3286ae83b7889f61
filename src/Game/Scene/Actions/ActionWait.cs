namespace Quillfen.Tallyvale.Actions;

/// <summary>Lets some seconds of the fixed clock pass.</summary>
public sealed class ActionWait(float waitLength = 0) : ActionBase
{
    public double m_StartTime;
    public float m_WaitLength = waitLength;

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.FixedTime;
    }

    public override bool Update_LL() => Clock.FixedTime <= m_StartTime + m_WaitLength;

    public override void ToTheEnd() => m_WaitLength = 0;
}

/// <summary>Waits until the game time has passed a given moment. Nothing in the game uses this class.</summary>
public sealed class ActionWaitFor(double waitFor) : ActionBase
{
    public double m_WaitFor = waitFor;

    public override bool Update_LL() => Clock.Time <= m_WaitFor;

    public override void ToTheEnd() => m_WaitFor = 0;
}
