using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale;

/// <summary>Lit, or dim.</summary>
public enum StarState { Open, Closed }

/// <summary>One star of a constellation: it fades in and sparkles when its diamond has been won.</summary>
public sealed class Star : Component
{
    public required Sprite sprite;
    public required ParticleSystem particles;
    public float openAlpha = 1, closedAlpha = 0.1f, openDuration = 1;

    StarState state, stateOld;

    /// <summary>A new state shows in the next frame.</summary>
    public StarState State { get => state; set => state = value; }

    protected override void OnStarted() => UpdateState(animate: true);

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState(animate: true);
    }

    // The child may leave while it fades in.
    protected override void OnDisabled()
    {
        if (stateOld == StarState.Open)
            Open();
    }

    public void UpdateState(bool animate)
    {
        stateOld = state;
        StopRoutines();
        if (state == StarState.Closed)
            sprite.Alpha = closedAlpha;
        else if (animate)
            Run(OpenAnimated());
        else
            Open();
    }

    public void Open() => sprite.Alpha = openAlpha;

    public IEnumerator<Wait?> OpenAnimated()
    {
        yield return Wait.For(AnimationUtils.Fade(sprite, sprite.Alpha, openAlpha, openDuration));
        particles.Play();
    }
}
