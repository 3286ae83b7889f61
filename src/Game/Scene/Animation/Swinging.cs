namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets something about an object swing around a middle for ever.</summary>
public abstract class Swinging : Component
{
    public float amplitude;

    /// <summary>In radians per second.</summary>
    public float speed;

    /// <summary>Starts at some moment of the swing, so that neighbours do not move in step.</summary>
    public bool useDelay;

    public float delay;

    double elapsed;

    protected override void OnCreated()
    {
        if (useDelay)
            delay += Chance.Whole(100, 200);
    }

    /// <summary>How far it is from the middle in this frame.</summary>
    protected float Swing()
    {
        elapsed += Clock.Delta;
        return amplitude * (float)Math.Sin(speed * (elapsed + delay));
    }
}
