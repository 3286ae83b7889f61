namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Turns a wheel evenly and for ever.</summary>
/// <param name="degreesPerSecond">Anticlockwise.</param>
public sealed class Wheel(float degreesPerSecond) : Component
{
    protected override void OnFrame() => Owner.LocalAngles = new(0, 0, (Owner.LocalAngles.Z + degreesPerSecond * Clock.Delta) % 360);
}
