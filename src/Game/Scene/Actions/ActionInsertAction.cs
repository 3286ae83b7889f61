namespace Quillfen.Tallyvale.Actions;

/// <summary>An action that is built only when its turn comes, from what is true by then. Nothing in the game uses this class.</summary>
public sealed class ActionInsertAction : ActionDelegate
{
    public delegate ActionBase ActDel();

    public ActDel m_Func;
    public ActionBase? m_ActToCreate;
    public bool m_Started;

    public ActionInsertAction(ActDel func)
    {
        m_Func = func;
        DoActionEvent = StepInner;
        EndActionEvent = () => m_ActToCreate?.EndAction();
    }

    public override void Abort()
    {
        m_ActToCreate ??= m_Func();
        m_Started = true;
        m_ActToCreate.Abort();
        base.Abort();
    }

    bool StepInner()
    {
        if (!m_Started)
        {
            m_ActToCreate = m_Func();
            m_Started = true;
            m_ActToCreate.StartAction();
        }
        return m_ActToCreate!.Update_LL();
    }
}
