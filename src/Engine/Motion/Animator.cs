namespace Quillfen.Engine;

/// <summary>
/// Plays the clip of one state at a time on its object and the children; triggers and bools lead from state to state.
/// When its object is hidden it goes back to its first state.
/// </summary>
public sealed class Animator : Component
{
    readonly AnimatorState[] states;
    readonly HashSet<string> triggers = [], bools = [];
    readonly List<(Track Track, SceneObject Thing, Vector4 Start)> moving = [];
    AnimatorState current;
    float time;
    int nextMoment;
    bool isNew = true, hasEnded;

    public Animator(params AnimatorState[] states)
    {
        this.states = states;
        current = states[0];
        foreach (var change in states.SelectMany(state => state.Changes))
            Find(change.To);
    }

    /// <summary>For a thing that only ever does one thing.</summary>
    public Animator(Clip clip) : this(new AnimatorState("Playing", clip)) { }

    /// <summary>Changes that are possible in every state but the one they lead to.</summary>
    public StateChange[] Anywhere { get; init; } = [];

    public string CurrentState => current.Name;

    /// <summary>Seconds that the clip of the current state takes.</summary>
    public float StateLength => current.Clip.Length;

    /// <summary>Stays set until a change makes use of it.</summary>
    public void SetTrigger(string name) => triggers.Add(name);

    public void SetBool(string name, bool value)
    {
        if (value)
            bools.Add(name);
        else
            bools.Remove(name);
    }

    /// <summary>Begins a state in this frame, whatever the changes say.</summary>
    public void Play(string state) => (current, isNew) = (Find(state), true);

    private protected override void OnMotion()
    {
        if (!isNew && !TakeChange() && !hasEnded)
        {
            time += Clock.Delta;
            Show();
            if (hasEnded)
                TakeChange();
        }
        if (isNew)
            Begin();
    }

    private protected override void OnLeft()
    {
        triggers.Clear();
        Play(states[0].Name);
    }

    AnimatorState Find(string name) =>
        Array.Find(states, state => state.Name == name) ?? throw new ArgumentException($"The animator has no state \"{name}\".", nameof(name));

    bool TakeChange()
    {
        foreach (var change in Anywhere)
            if (HasCome(change) && change.To != current.Name)
                return Take(change);
        foreach (var change in current.Changes)
            if (HasCome(change))
                return Take(change);
        return false;
    }

    bool HasCome(StateChange change) =>
        change.Trigger != null ? triggers.Remove(change.Trigger)
        : change.Bool != null ? bools.Contains(change.Bool) == change.Wanted
        : hasEnded;

    bool Take(StateChange change)
    {
        Play(change.To);
        return true;
    }

    void Begin()
    {
        (isNew, hasEnded, time, nextMoment) = (false, false, 0, 0);
        moving.Clear();
        foreach (var track in current.Clip.Tracks)
            if ((track.Child == "" ? Owner : Owner.Find(track.Child)) is { } thing)
                moving.Add((track, thing, track.Read(thing)));
            else
                Log.Error($"{this} moves \"{track.Child}\", which is not there.");
        Show();
    }

    /// <summary>Shows the clip as it is at the present time: at its end exactly the last keys.</summary>
    void Show()
    {
        var clip = current.Clip;
        while (true)
        {
            var reached = Math.Min(time, clip.Length);
            foreach (var (track, thing, start) in moving)
                track.Apply(thing, start, reached);
            while (!isNew && nextMoment < clip.Moments.Count && clip.Moments[nextMoment].Time <= reached)
                clip.Moments[nextMoment++].Call(Owner);
            if (isNew || time < clip.Length)
                return;
            if (!clip.Loops || clip.Length == 0)
            {
                hasEnded = true;
                return;
            }
            (time, nextMoment) = (time - clip.Length, 0);
            for (var i = 0; i < moving.Count; i++)
                moving[i] = moving[i] with { Start = moving[i].Track.Read(moving[i].Thing) };
        }
    }
}
