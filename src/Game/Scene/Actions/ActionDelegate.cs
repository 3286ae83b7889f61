namespace Quillfen.Tallyvale.Actions;

/// <summary>
/// Calls its handlers: one at the start, one in every frame for as long as it answers true, one at the end.
/// Start and end come exactly once, also when the action is aborted before its turn.
/// </summary>
public class ActionDelegate : ActionBase
{
    public delegate bool BoolDelegate();
    public delegate void VoidDelegate();

    public BoolDelegate? DoActionEvent;
    public VoidDelegate? StartActionEvent;
    public VoidDelegate? EndActionEvent;
    public bool m_DoAction;

    public override void StartAction()
    {
        base.StartAction();
        Take(ref StartActionEvent)?.Invoke();
        m_DoAction = true;
    }

    public override bool Update_LL()
    {
        if (!m_DoAction)
        {
            EndAction();
            return false;
        }
        m_DoAction = DoActionEvent?.Invoke() ?? false;
        return true;
    }

    public override void EndAction() => Take(ref EndActionEvent)?.Invoke();

    public override void Abort()
    {
        Take(ref StartActionEvent)?.Invoke();
        Take(ref DoActionEvent)?.Invoke();
        Take(ref EndActionEvent)?.Invoke();
        base.Abort();
    }

    // Forgotten before it is called: a handler that aborts its own action is not called again.
    static T? Take<T>(ref T? handler) where T : Delegate
    {
        var taken = handler;
        handler = null;
        return taken;
    }
}
