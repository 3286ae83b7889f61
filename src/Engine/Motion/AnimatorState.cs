namespace Quillfen.Engine;

/// <summary>A clip under a name, and the ways on from there: the first one that is open is taken.</summary>
public sealed record AnimatorState(string Name, Clip Clip, params StateChange[] Changes);

/// <summary>A way from one state of an animator to another.</summary>
public sealed record StateChange
{
    StateChange(string to) => To = to;

    public string To { get; }
    internal string? Trigger { get; private init; }
    internal string? Bool { get; private init; }
    internal bool Wanted { get; private init; }

    /// <summary>When the trigger is set; it is used up by this.</summary>
    public static StateChange On(string trigger, string to) => new(to) { Trigger = trigger };

    /// <summary>While the bool is true.</summary>
    public static StateChange If(string name, string to) => new(to) { Bool = name, Wanted = true };

    public static StateChange IfNot(string name, string to) => new(to) { Bool = name };

    /// <summary>When the clip has run once.</summary>
    public static StateChange AtEnd(string to) => new(to);
}
