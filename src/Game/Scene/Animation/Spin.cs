namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Turns an object round and round.</summary>
public sealed class Spin : Component
{
    /// <summary>Anticlockwise.</summary>
    public float DegreesPerSecond;

    protected override void OnFrame() => Owner.LocalAngles = Owner.LocalAngles with { Z = (Owner.LocalAngles.Z + DegreesPerSecond * Clock.Delta) % 360 };
}
