namespace Quillfen.Tallyvale.Actions;

/// <summary>The running actions of one owner, who steps them once a frame.</summary>
public sealed class ActionManager
{
    public readonly List<ActionBase> actions = [];
    public readonly List<ActionBase> actionsToRemove = [];

    /// <summary>Begins anew: what still runs is ended.</summary>
    public void Start() => Clear();

    public void Add(ActionBase action)
    {
        action.m_Root = this;
        actions.Add(action);
        action.StartAction();
    }

    public void Update() => Pass(static action => action.Update());

    public void FixedUpdate() => Pass(static action => action.FixedUpdate());

    public void OnImmediateDraw()
    {
        for (var i = 0; i < actions.Count; i++)
            actions[i].OnImmediateDraw();
    }

    /// <summary>Ends every action without aborting any.</summary>
    public void Clear()
    {
        var running = actions.ToArray();
        actions.Clear();
        foreach (var action in running)
            action.EndAction();
        actions.Clear(); // an end handler may have added something
    }

    /// <summary>Aborts and drops every action at once, without ending any.</summary>
    public void ToTheEnd()
    {
        while (actions.Count > 0)
        {
            var action = actions[0];
            action.Abort();
            actions.Remove(action);
        }
    }

    /// <summary>Forgets every action without a word to it.</summary>
    public void RemoveAll() => actions.Clear();

    /// <summary>Drops an action at the end of this pass, or of the next one.</summary>
    public void Remove(ActionBase action) => actionsToRemove.Add(action);

    public int GetNbAction() => actions.Count;

    /// <summary>Lets a running action have its step after all others.</summary>
    public void PutOnTop(ActionBase action)
    {
        if (actions.Remove(action))
            actions.Add(action);
    }

    /// <summary>The root actions of exactly this class.</summary>
    public List<ActionBase> GetActionsOfType(Type type) => actions.FindAll(action => action.GetType() == type);

    /// <summary>The same, also inside series and parallels at any depth.</summary>
    public List<ActionBase> GetActionsOfTypeRecursive(Type type)
    {
        var found = new List<ActionBase>();
        Collect(actions, type, found);
        return found;
    }

    /// <summary>The root actions of this class or one derived from it.</summary>
    public List<T> GetLActFromType<T>() where T : ActionBase => [.. actions.OfType<T>()];

    internal static void Collect(List<ActionBase> among, Type type, List<ActionBase> found)
    {
        foreach (var action in among)
        {
            if (action.GetType() == type)
                found.Add(action);
            if (action is ActionSerie serie)
                serie.GetActionOfType(type, found);
            else if (action is ActionParallel parallel)
                parallel.GetActionOfType(type, found);
        }
    }

    void Pass(Func<ActionBase, bool> step)
    {
        // By index: an action that another one adds has its first step in this same pass.
        for (var i = 0; i < actions.Count; i++)
        {
            var action = actions[i];
            if (!step(action))
                actionsToRemove.Add(action);
        }
        foreach (var action in actionsToRemove)
            actions.Remove(action);
        actionsToRemove.Clear();
    }
}
