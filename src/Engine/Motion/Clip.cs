namespace Quillfen.Engine;

/// <summary>
/// A short animation: a table of keys for named children of the animator's object ("" is the object itself).
/// Values run smoothly from key to key. Where the first key comes later than 0, the thing sets out from where it is.
/// A clip owns only what it names, and only while it runs.
/// </summary>
public sealed class Clip
{
    public bool Loops { get; init; }

    /// <summary>Until the last key or moment.</summary>
    public float Length { get; private set; }

    public Clip Position(string child, params (float Time, Vector3 Value)[] keys) => this;
    public Clip Scale(string child, params (float Time, Vector3 Value)[] keys) => this;

    /// <summary>Degrees about the z axis, anticlockwise.</summary>
    public Clip Angle(string child, params (float Time, float Value)[] keys) => this;

    public Clip Alpha(string child, params (float Time, float Value)[] keys) => this;
    public Clip Colour(string child, params (float Time, Colour Value)[] keys) => this;
    public Clip Picture(string child, params (float Time, string? Value)[] keys) => this;
    public Clip Active(string child, params (float Time, bool Value)[] keys) => this;

    /// <summary>Calls code at a moment of the clip: a method of a component on the animator's object or above it.</summary>
    public Clip Call<T>(float time, Action<T> call) where T : class => this;
}
