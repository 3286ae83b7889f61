namespace Quillfen.Engine;

/// <summary>
/// A short animation: a table of keys for named children of the animator's object; "" is the object itself.
/// Values run smoothly from key to key; a thing whose first key comes later than 0 sets out from where it is.
/// A clip owns only what it names, and only while it runs.
/// </summary>
public sealed class Clip(float length = 0, bool loops = false)
{
    readonly List<Track> tracks = [];
    readonly List<(float Time, Action<SceneObject> Call)> moments = [];

    /// <summary>Reaches at least to the last key and moment.</summary>
    public float Length { get; private set; } = length;

    public bool Loops => loops;

    internal IReadOnlyList<Track> Tracks => tracks;
    internal IReadOnlyList<(float Time, Action<SceneObject> Call)> Moments => moments;

    public Clip Position(string child, params (float Time, Vector3 Value)[] keys) => Add(new SmoothTrack(
        child, [.. keys.Select(key => (key.Time, new Vector4(key.Value, 0)))], loops,
        static thing => new(thing.LocalPosition, 0),
        static (thing, value) => thing.LocalPosition = value.AsVector3()));

    public Clip Scale(string child, params (float Time, Vector3 Value)[] keys) => Add(new SmoothTrack(
        child, [.. keys.Select(key => (key.Time, new Vector4(key.Value, 0)))], loops,
        static thing => new(thing.LocalScale, 0),
        static (thing, value) => thing.LocalScale = value.AsVector3()));

    /// <summary>Degrees about the z axis, anticlockwise.</summary>
    public Clip Angle(string child, params (float Time, float Value)[] keys) => Add(new SmoothTrack(
        child, [.. keys.Select(key => (key.Time, new Vector4(key.Value)))], loops,
        static thing => new(thing.LocalAngles.Z),
        static (thing, value) => thing.LocalAngles = thing.LocalAngles with { Z = value.X }));

    public Clip Alpha(string child, params (float Time, float Value)[] keys) => Add(new SmoothTrack(
        child, [.. keys.Select(key => (key.Time, new Vector4(key.Value)))], loops,
        static thing => new(Visual(thing).Alpha),
        static (thing, value) => Visual(thing).Alpha = value.X));

    public Clip Picture(string child, params (float Time, string? Value)[] keys) => Add(new StepTrack<string?>(
        child, keys, static (thing, value) => ((Sprite)Visual(thing)).Picture = value));

    public Clip Active(string child, params (float Time, bool Value)[] keys) => Add(new StepTrack<bool>(
        child, keys, static (thing, value) => thing.Active = value));

    /// <summary>Calls code at a moment of the clip: a method of a component on the animator's object or above it.</summary>
    public Clip Call<T>(float time, Action<T> call) where T : class
    {
        var place = moments.FindIndex(moment => moment.Time > time);
        moments.Insert(place < 0 ? moments.Count : place, (time, owner => call(owner.GetAbove<T>()
            ?? throw new InvalidOperationException($"A clip calls {typeof(T).Name}, but neither {owner.Path} nor anything above it has one."))));
        Length = Math.Max(Length, time);
        return this;
    }

    Clip Add(Track track)
    {
        tracks.Add(track);
        Length = Math.Max(Length, track.End);
        return this;
    }

    static Visual Visual(SceneObject thing) =>
        thing.Get<Visual>() ?? throw new InvalidOperationException($"A clip changes how {thing.Path} looks, but nothing is drawn there.");
}
