namespace Quillfen.Tallyvale.Actions;

/// <summary>Runs its children one after another. The next one has its first step in the frame in which the last one ended.</summary>
public class ActionSerie : ActionBase
{
    public readonly List<ActionBase> AAction = new(16);

    /// <summary>Place of the running child; -1 before the start and after the end.</summary>
    public int CurrentAction = -1;
    public int NbAction;
    public bool m_IsLooping;

    public void AddAction(ActionBase action)
    {
        AAction.Add(action);
        NbAction++;
    }

    public void RemoveAllAction()
    {
        AAction.Clear();
        CurrentAction = -1;
        NbAction = 0;
    }

    /// <summary>Leaves the last child out of the run; an abort still reaches it.</summary>
    public void RemoveLastAction()
    {
        NbAction--;
        if (CurrentAction >= NbAction)
            CurrentAction = -1;
    }

    public int GetNbAction() => AAction.Count;

    public int GetCurrentAction() => CurrentAction;

    public void GetActionOfType(Type type, List<ActionBase> found) => ActionManager.Collect(AAction, type, found);

    public override void StartAction()
    {
        base.StartAction();
        if (NbAction == 0)
            return;
        CurrentAction = 0;
        AAction[0].StartAction();
    }

    public override bool Update_LL()
    {
        while (!m_Aborted && CurrentAction != -1)
        {
            if (AAction[CurrentAction].Update())
                return true;
            if (StartNext())
                continue;
            if (RunsAgain())
            {
                StartAction();
                return true;
            }
            RemoveAllAction();
        }
        return false;
    }

    public override bool FixedUpdate_LL()
    {
        while (!m_Aborted && CurrentAction != -1)
        {
            if (AAction[CurrentAction].FixedUpdate())
                return true;
            if (!StartNext())
                RemoveAllAction();
        }
        return false;
    }

    /// <summary>Aborts every child, also those that ended and those that never began: what they promised still happens.</summary>
    public override void Abort()
    {
        m_Aborted = true;
        for (var i = 0; i < AAction.Count; i++)
            AAction[i].Abort();
        m_Root?.Remove(this);
    }

    /// <summary>Asked once after the last child has ended.</summary>
    protected virtual bool RunsAgain() => m_IsLooping;

    bool StartNext()
    {
        CurrentAction++;
        if (CurrentAction >= NbAction)
            return false;
        AAction[CurrentAction].StartAction();
        return true;
    }
}
