namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets an object bob up and down.</summary>
public sealed class Levitator : Component
{
    public float amplitude;

    /// <summary>In radians per second.</summary>
    public float speed;

    /// <summary>Without it the object swings about where it is, and so drifts away.</summary>
    public bool useOriginalY = true;

    /// <summary>Starts at some moment of the swing, so that neighbours do not bob in step.</summary>
    public bool useDelay;

    public float delay;

    float originalY, elapsed;

    public void SetY(float y) => originalY = y;

    protected override void OnCreated()
    {
        if (useDelay)
            delay += Chance.Whole(100, 200);
        originalY = Owner.LocalPosition.Y;
    }

    protected override void OnFrame()
    {
        elapsed += Clock.Delta;
        var place = Owner.LocalPosition;
        var middle = useOriginalY ? originalY : place.Y;
        Owner.LocalPosition = place with { Y = middle + amplitude * MathF.Sin(speed * (elapsed + delay)) };
    }

    /// <summary>Brings the object back to its height in half a second.</summary>
    public IEnumerator<Wait?> ResetPosition()
    {
        const float duration = 0.5f;
        var start = Owner.LocalPosition.Y;
        for (var passed = 0f; passed < duration;)
        {
            passed += Clock.Delta;
            var y = float.Lerp(start, originalY, Math.Min(passed / duration, 1));
            Owner.LocalPosition = Owner.LocalPosition with { Y = y };
            yield return null;
        }
    }
}
