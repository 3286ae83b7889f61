namespace Quillfen.Tallyvale;

/// <summary>The toucan on the wheel of luck: each peg pushes its beak aside, and it springs back.</summary>
public sealed class WheelPointer(SceneObject wheel, int pegs) : Component
{
    /// <summary>In degrees: how far it tips, and how far ahead of the top a peg begins to push.</summary>
    const float MostTip = 16, Contact = 12;

    /// <summary>Degrees a frame from which it only trembles, and the share of its tip that a frame leaves.</summary>
    const float Whirl = 15, Spring = 0.6f;

    float lastAngle, tip;

    protected override void OnStarted() => lastAngle = wheel.LocalAngles.Z;

    protected override void OnLateFrame()
    {
        var (angle, sector) = (wheel.LocalAngles.Z, 360f / pegs);
        var pushed = Math.Abs(MathF.IEEERemainder(angle - lastAngle, 360)) > Whirl
            ? 0.75f + 0.25f * (float)Math.Sin(70 * Clock.Time)
            : Math.Max(0, 1 - (sector - angle % sector) / Contact);
        (lastAngle, tip) = (angle, Math.Max(MostTip * pushed, tip > 0.1f ? Spring * tip : 0));
        Owner.LocalAngles = new(0, 0, -tip);
    }
}
