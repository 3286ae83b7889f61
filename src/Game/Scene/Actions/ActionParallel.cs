namespace Quillfen.Tallyvale.Actions;

/// <summary>
/// Runs its children side by side until each has finished. It steps them without their guard, so a child gets no
/// <see cref="ActionBase.EndAction"/> from here: one that has something to do at its end does it in its own last step.
/// </summary>
public class ActionParallel : ActionBase
{
    public readonly List<ActionBase> AAction = new(16);
    public readonly List<bool> FinishedAction = new(16);
    public int NbAction;
    public int NbFinishedAction;
    public bool m_ForceAbort;

    public void AddAction(ActionBase? action)
    {
        if (action == null)
            return;
        AAction.Add(action);
        FinishedAction.Add(false);
        NbAction++;
    }

    public void GetActionOfType(Type type, List<ActionBase> found) => ActionManager.Collect(AAction, type, found);

    public override void StartAction()
    {
        base.StartAction();
        for (var i = 0; i < NbAction; i++)
            AAction[i].StartAction();
    }

    public override bool Update_LL()
    {
        if (m_Aborted)
            return false;
        for (var i = 0; i < NbAction; i++)
        {
            if (FinishedAction[i] || AAction[i].Update_LL())
                continue;
            FinishedAction[i] = true;
            NbFinishedAction++;
        }
        return NbFinishedAction < NbAction;
    }

    public override void EndAction()
    {
        if (!m_ForceAbort)
            return;
        for (var i = 0; i < NbAction; i++)
            FinishedAction[i] = true;
        NbFinishedAction = NbAction;
    }

    public override void Abort()
    {
        if (m_ForceAbort)
        {
            ForceAbort();
            return;
        }
        for (var i = 0; i < NbAction; i++)
            if (!FinishedAction[i])
                AAction[i].Abort();
        base.Abort();
    }

    /// <summary>Aborts every child, finished or not, and forces parallels below to do the same.</summary>
    public void ForceAbort()
    {
        m_ForceAbort = true;
        for (var i = 0; i < NbAction; i++)
            if (AAction[i] is ActionParallel parallel)
                parallel.ForceAbort();
            else
                AAction[i].Abort();
        base.Abort();
    }
}
