namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets a sprite pulse as a dark shape, and fades it when it no longer shall.</summary>
public sealed class SpritePulsion : Component
{
    /// <summary>True asks for pulsing; setting it back fades the sprite.</summary>
    public bool pulsion;

    /// <summary>Seconds before a fade starts.</summary>
    public float pulsionDelay;

    /// <summary>Seconds of half a pulse, or of a fade.</summary>
    public float duration = 1;

    public float alphaMin, alphaMax = 1;

    /// <summary>Fades to nothing instead of the alpha that the sprite had at first.</summary>
    public bool fadeOut = true;

    /// <summary>Hides the object once it has faded.</summary>
    public bool fadeOutDeactivation = true;

    /// <summary>Takes up pulsing or fading again when the object is shown again.</summary>
    public bool reactivateOnEnable;

    /// <summary>What it last acted on: while this differs from <see cref="pulsion"/>, a change is due.</summary>
    public bool pulsionOld;

    float originalAlpha;
    Sprite? sprite;
    Routine? change;

    /// <summary>Also while it fades.</summary>
    public bool IsPulsing => change is { IsRunning: true };

    public void Pulse(float alphaMin, float alphaMax, float duration)
    {
        (this.alphaMin, this.alphaMax, this.duration) = (alphaMin, alphaMax, duration);
        Pulse();
    }

    public void Pulse() => pulsion = true;

    public void Depulse(bool fadeOut = false, bool fadeOutDeactivation = true)
    {
        (this.fadeOut, this.fadeOutDeactivation) = (fadeOut, fadeOutDeactivation);
        pulsion = false;
    }

    protected override void OnStarted()
    {
        sprite = Get<Sprite>();
        originalAlpha = sprite?.Alpha ?? 1;
    }

    protected override void OnEnabled()
    {
        var isBack = sprite != null;
        if (isBack && reactivateOnEnable)
            pulsionOld = !pulsion;
    }

    protected override void OnFrame()
    {
        if (pulsion == pulsionOld || sprite == null)
            return;
        pulsionOld = pulsion;
        change?.Stop();
        change = Run(pulsion ? PulseSteps(sprite) : FadeSteps(sprite, fadeOut ? 0 : originalAlpha));
    }

    IEnumerator<Wait?> FadeSteps(Sprite sprite, float target)
    {
        yield return Wait.Seconds(pulsionDelay);
        var start = sprite.Alpha;
        for (var elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            sprite.Alpha = Share(start, target, elapsed);
            yield return null;
        }
        if (fadeOutDeactivation)
            Owner.Active = false;
    }

    IEnumerator<Wait?> PulseSteps(Sprite sprite)
    {
        var (from, to) = (sprite.Alpha, sprite.Alpha == alphaMax ? alphaMax : alphaMin);
        while (true)
        {
            var elapsed = 0f;
            do
            {
                elapsed += Clock.Delta;
                sprite.Colour = Colour.Black.WithAlpha(Share(from, to, elapsed));
                yield return null;
            }
            while (elapsed < duration);
            (from, to) = sprite.Alpha == alphaMax ? (alphaMax, alphaMin) : (alphaMin, alphaMax);
        }
    }

    float Share(float from, float to, float elapsed) => float.Lerp(from, to, Math.Clamp(elapsed / duration, 0, 1));
}
