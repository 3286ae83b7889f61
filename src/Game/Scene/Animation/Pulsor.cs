namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets an object swell and shrink.</summary>
public sealed class Pulsor : Component
{
    public float amplitude;

    /// <summary>In radians per second.</summary>
    public float speed;

    /// <summary>Without it the object swells from the size that it has, and so grows or shrinks away.</summary>
    public bool useOriginalScale = true;

    /// <summary>Starts at some moment of the pulse, so that neighbours do not swell in step.</summary>
    public bool useDelay;

    public float delay;

    float originalScale, elapsed;

    public void SetScale(float scale) => originalScale = scale;

    protected override void OnCreated()
    {
        if (useDelay)
            delay += Chance.Whole(100, 200);
        originalScale = Owner.LocalScale.X;
    }

    protected override void OnFrame()
    {
        elapsed += Clock.Delta;
        var middle = useOriginalScale ? originalScale : Owner.LocalScale.X;
        Owner.LocalScale = new(middle + amplitude * MathF.Sin(speed * (elapsed + delay)));
    }
}
