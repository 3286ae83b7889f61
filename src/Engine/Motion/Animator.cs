namespace Quillfen.Engine;

/// <summary>
/// Plays the clip of one state at a time on its object and the children; triggers and bools lead from state to state.
/// It begins with its first state whenever its object is shown.
/// </summary>
public sealed class Animator(params AnimatorState[] states) : Component
{
    /// <summary>Changes that are possible in every state.</summary>
    public StateChange[] Anywhere { get; init; } = [];

    public string CurrentState => states[0].Name;

    /// <summary>Seconds that the clip of the current state takes.</summary>
    public float StateLength => 0;

    /// <summary>Stays set until a state makes use of it.</summary>
    public void SetTrigger(string name) { }

    public void SetBool(string name, bool value) { }

    public bool GetBool(string name) => false;

    /// <summary>Begins a state at once, whatever the changes say.</summary>
    public void Play(string state) { }
}
