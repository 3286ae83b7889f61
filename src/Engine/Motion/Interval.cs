namespace Quillfen.Engine;

/// <summary>A value that is drawn anew each time, between two others; a single number stands for itself.</summary>
public readonly record struct Interval(float Low, float High)
{
    public static implicit operator Interval(float value) => new(value, value);

    public float Draw() => Low == High ? Low : Chance.Between(Low, High);
}
