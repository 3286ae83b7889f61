using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>Lets a tree of actions be written as it is played. Take it with <c>using static</c>.</summary>
public static class Script
{
    public static ActionSerie InTurn(params IEnumerable<ActionBase> steps)
    {
        var serie = new ActionSerie();
        foreach (var step in steps)
            serie.AddAction(step);
        return serie;
    }

    public static ActionParallel Together(params IEnumerable<ActionBase?> steps)
    {
        var parallel = new ActionParallel();
        foreach (var step in steps)
            parallel.AddAction(step);
        return parallel;
    }

    /// <summary>Happens exactly once, also when the script is aborted before its turn.</summary>
    public static ActionDelegate Do(ActionDelegate.VoidDelegate deed) => new() { StartActionEvent = deed };

    public static ActionWait Pause(float seconds) => new(seconds);

    /// <summary>Moves a thing within its parent, which may itself be moving.</summary>
    public static ActionMoveObject Glide(SceneObject thing, Vector3 to, float seconds, InterpolateFct.Equations easing) =>
        new(thing, easing, to, seconds) { m_AffectLocalPosition = true };
}
