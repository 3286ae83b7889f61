namespace Quillfen.Engine;

/// <summary>
/// A value that runs smoothly from key to key, without swinging past them; before the first and after the last one it stands still.
/// </summary>
public sealed class AnimationCurve
{
    readonly float[] times, values, slopes;

    public AnimationCurve(params ReadOnlySpan<(float Time, float Value)> keys) : this(isRound: false, keys) { }

    /// <summary>A round curve goes on at its first key with the pace it has at its last.</summary>
    internal AnimationCurve(bool isRound, ReadOnlySpan<(float Time, float Value)> keys)
    {
        if (keys.IsEmpty)
            throw new ArgumentException("A curve needs a key.", nameof(keys));
        (times, values, slopes) = (new float[keys.Length], new float[keys.Length], new float[keys.Length]);
        for (var i = 0; i < keys.Length; i++)
        {
            (times[i], values[i]) = keys[i];
            if (i > 0 && times[i] <= times[i - 1])
                throw new ArgumentException($"Keys stand in the order of their times, but {times[i]} follows {times[i - 1]}.", nameof(keys));
        }
        for (var i = 1; i < keys.Length - 1; i++)
            slopes[i] = SlopeBetween(Rise(i - 1), Rise(i));
        if (isRound && keys.Length > 1)
            slopes[0] = slopes[^1] = SlopeBetween(Rise(keys.Length - 2), Rise(0));
    }

    /// <summary>From 0 to 1 in one second at an even pace.</summary>
    public static AnimationCurve Linear { get; } = new(isRound: true, [(0, 0), (1, 1)]);

    public float Evaluate(float time)
    {
        if (time <= times[0])
            return values[0];
        if (time >= times[^1])
            return values[^1];
        var i = 1;
        while (times[i] <= time)
            i++;
        var length = times[i] - times[i - 1];
        var t = (time - times[i - 1]) / length;
        var share = t * t * (3 - 2 * t);
        return values[i - 1] + (values[i] - values[i - 1]) * share
            + length * t * (1 - t) * (slopes[i - 1] * (1 - t) - slopes[i] * t);
    }

    float Rise(int i) => (values[i + 1] - values[i]) / (times[i + 1] - times[i]);

    /// <summary>Flat where the curve turns round; the harmonic mean elsewhere, which keeps it between its keys.</summary>
    static float SlopeBetween(float before, float after) => before * after <= 0 ? 0 : 2 * before * after / (before + after);
}
