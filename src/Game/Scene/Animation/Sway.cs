namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets a plant move in the wind. Gusts travel from left to right, so neighbours bow one after another.</summary>
public sealed class Sway : Component
{
    /// <summary>Degrees by which the strongest gust bends it.</summary>
    public float Bend;

    /// <summary>How far the strongest gust moves it aside. For large pictures: turned, they are much slower to draw.</summary>
    public float Shift;

    Vector3 home;
    float phase;
    double pushedAt = -1;

    /// <summary>Somebody touched it: it trembles for a second.</summary>
    public void Push() => pushedAt = Clock.Time;

    protected override void OnStarted() => (home, phase) = (Owner.LocalPosition, Owner.Position.X * 0.45f);

    protected override void OnFrame()
    {
        var lean = Wind(Clock.Time - phase) + Tremble((float)(Clock.Time - pushedAt));
        Owner.LocalPosition = home with { X = home.X + Shift * lean };
        Owner.LocalAngles = new(0, 0, -Bend * lean);
    }

    // A quick swing that a slow one lets swell and die down.
    static float Wind(double time) => (float)(Math.Sin(1.9 * time) * (0.65 + 0.35 * Math.Sin(0.43 * time)));

    static float Tremble(float time) => time < 1 ? 2.5f * MathF.Sin(24 * time) * (1 - time) * (1 - time) : 0;
}
