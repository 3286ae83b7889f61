namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Swings an object to and fro between two angles.</summary>
public sealed class Rotator : Component
{
    /// <summary>Seconds from one side to the other.</summary>
    public float duration = 1;

    /// <summary>In degrees.</summary>
    public float rotationMin, rotationMax;

    float elapsed, origin, target;
    int direction = 1;

    protected override void OnStarted()
    {
        origin = Owner.LocalAngles.Z;
        target = rotationMax;
    }

    protected override void OnFrame()
    {
        elapsed += Clock.Delta;
        var angle = float.Lerp(origin, target, Math.Clamp(elapsed / duration, 0, 1));
        Owner.LocalAngles = Owner.LocalAngles with { Z = angle };
        if (elapsed <= duration)
            return;
        elapsed = 0;
        direction = -direction;
        (origin, target) = (target, direction > 0 ? rotationMax : rotationMin);
    }
}
