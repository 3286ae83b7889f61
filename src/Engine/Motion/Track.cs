namespace Quillfen.Engine;

/// <summary>What a clip does to one property of one child.</summary>
abstract class Track(string child, float end)
{
    public string Child => child;
    public float End => end;

    /// <summary>The value from which the thing sets out.</summary>
    public virtual Vector4 Read(SceneObject thing) => default;

    public abstract void Apply(SceneObject thing, Vector4 start, float time);
}

/// <summary>A value of up to four parts that runs from key to key.</summary>
sealed class SmoothTrack(
    string child, (float Time, Vector4 Value)[] keys, bool isRound, Func<SceneObject, Vector4> read, Action<SceneObject, Vector4> write)
    : Track(child, keys[^1].Time)
{
    static readonly AnimationCurve departure = new((0, 0), (1, 1));

    readonly float begin = keys[0].Time;
    readonly AnimationCurve
        x = new(isRound, [.. keys.Select(key => (key.Time, key.Value.X))]),
        y = new(isRound, [.. keys.Select(key => (key.Time, key.Value.Y))]),
        z = new(isRound, [.. keys.Select(key => (key.Time, key.Value.Z))]),
        w = new(isRound, [.. keys.Select(key => (key.Time, key.Value.W))]);

    public override Vector4 Read(SceneObject thing) => read(thing);

    public override void Apply(SceneObject thing, Vector4 start, float time)
    {
        var value = new Vector4(x.Evaluate(time), y.Evaluate(time), z.Evaluate(time), w.Evaluate(time));
        write(thing, time < begin ? Vector4.Lerp(start, value, departure.Evaluate(time / begin)) : value);
    }
}

/// <summary>A value that jumps from key to key.</summary>
sealed class StepTrack<T>(string child, (float Time, T Value)[] keys, Action<SceneObject, T> write) : Track(child, keys[^1].Time)
{
    public override void Apply(SceneObject thing, Vector4 start, float time)
    {
        for (var i = keys.Length - 1; i >= 0; i--)
            if (keys[i].Time <= time)
            {
                write(thing, keys[i].Value);
                return;
            }
    }
}
