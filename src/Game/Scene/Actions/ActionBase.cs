namespace Quillfen.Tallyvale.Actions;

/// <summary>One timed step of an animation or a scripted sequence. Whoever runs it starts it once and then steps it until it ends.</summary>
public abstract class ActionBase
{
    /// <summary>The manager that runs this as a root action; none for a child of another action.</summary>
    public ActionManager? m_Root;
    public double m_UpdateTime;
    public double m_FixedUpdateTime;
    public bool m_ToTheEnd;
    protected bool m_Aborted;

    public bool IsAborted => m_Aborted;

    public virtual void StartAction() => m_ToTheEnd = false;

    /// <summary>One frame; false once there is nothing left to do.</summary>
    public virtual bool Update_LL() => true;

    /// <summary>One step of the fixed clock; false once there is nothing left to do.</summary>
    public virtual bool FixedUpdate_LL() => true;

    public virtual void OnImmediateDraw() { }

    public virtual void EndAction() { }

    public virtual void Abort()
    {
        m_Aborted = true;
        m_Root?.Remove(this);
    }

    /// <summary>Asks the action to end at its next step.</summary>
    public virtual void ToTheEnd() => m_ToTheEnd = true;

    /// <summary>Steps the action, at most once a frame however often it is reached, and ends it when it is done.</summary>
    public bool Update()
    {
        if (!m_ToTheEnd && m_UpdateTime == Clock.Time)
            return true;
        m_UpdateTime = Clock.Time;
        if (!m_ToTheEnd && Update_LL())
            return true;
        EndAction();
        return false;
    }

    /// <summary>The same on the fixed clock.</summary>
    public bool FixedUpdate()
    {
        if (!m_ToTheEnd && m_FixedUpdateTime == Clock.FixedTime)
            return true;
        m_FixedUpdateTime = Clock.FixedTime;
        if (!m_ToTheEnd && FixedUpdate_LL())
            return true;
        EndAction();
        return false;
    }
}
