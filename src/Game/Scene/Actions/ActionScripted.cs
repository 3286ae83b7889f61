namespace Quillfen.Tallyvale.Actions;

/// <summary>An action with a name of its own that is made of others.</summary>
public abstract class ActionScripted : ActionBase
{
    ActionBase? script;

    /// <summary>Called at the start, so that it is made from what is true by then.</summary>
    protected abstract ActionBase Write();

    public override void StartAction()
    {
        base.StartAction();
        script = Write();
        script.StartAction();
    }

    public override bool Update_LL() => script!.Update_LL();

    public override void Abort()
    {
        script?.Abort();
        base.Abort();
    }
}
