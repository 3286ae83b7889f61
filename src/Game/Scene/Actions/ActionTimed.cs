using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>
/// Leads something to its end over a span of game time. It ends itself in its last step, so that it arrives inside a parallel too;
/// elsewhere the end is reported twice.
/// </summary>
public abstract class ActionTimed(float duration) : ActionBase
{
    public delegate void Fct();

    public float m_Duration = duration;
    public double m_StartTime;

    /// <summary>Called after every change but an abort.</summary>
    public Fct? m_UpdateValue;

    protected float Elapsed => (float)(Clock.Time - m_StartTime);

    protected virtual bool IsOver => m_Duration <= Elapsed;

    /// <summary>How much of the duration has passed, from 0 to 1.</summary>
    public float GetProgression() => m_Duration <= Elapsed ? 1 : MathUtil.AsPercent(Elapsed / m_Duration);

    protected abstract void Change();
    protected abstract void Finish();

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.Time;
    }

    public override bool Update_LL()
    {
        if (IsOver)
        {
            EndAction();
            return false;
        }
        Change();
        m_UpdateValue?.Invoke();
        return true;
    }

    public override void EndAction()
    {
        Finish();
        m_UpdateValue?.Invoke();
    }

    public override void Abort()
    {
        Finish();
        base.Abort();
    }
}
