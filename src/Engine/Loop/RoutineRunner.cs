namespace Quillfen.Engine;

/// <summary>Steps all routines of a world once a frame, in the order in which they began.</summary>
sealed class RoutineRunner
{
    readonly List<Routine> routines = [];

    public Routine Start(Component owner, IEnumerator<Wait?> steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.IsAlive || !owner.Owner.IsActiveInScene)
        {
            Log.Warning($"{owner} is hidden: its routine ends before it begins.");
            routine.Stop();
            return routine;
        }
        routines.Add(routine);
        routine.Advance();
        return routine;
    }

    public void StopAll(Component owner)
    {
        for (var i = 0; i < routines.Count; i++)
            if (routines[i].Owner == owner)
                routines[i].Stop();
    }

    public void StepFrame()
    {
        var count = routines.Count;
        for (var i = 0; i < count; i++)
            routines[i].StepFrame();
    }

    public void StepEndOfFrame()
    {
        for (var i = 0; i < routines.Count; i++)
            routines[i].StepEndOfFrame();
        routines.RemoveAll(static routine => !routine.IsRunning);
    }
}
