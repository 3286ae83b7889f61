using System.Globalization;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

public enum KnockTextState { None, Appear, Fading, Success }

/// <summary>The number of one knock, on a scrap of paper: it pops up, and then sinks away or rejoices with the others.</summary>
public sealed class HouseKnockText(TextMesh textMesh, Sprite paper) : Component
{
    const float Pop = 0.5f, Growth = 0.8f, Sinking = 2, VanishSeconds = 0.3f;

    KnockTextState state = KnockTextState.Appear, stateOld, nextState;
    float duration = 1, nextDuration = 1;

    float Size
    {
        get => Owner.LocalScale.X;
        set => Owner.LocalScale = new(value, value, 1);
    }

    float Alpha
    {
        get => textMesh.Alpha;
        set => textMesh.Alpha = paper.Alpha = value;
    }

    protected override void OnFrame()
    {
        if (state == stateOld)
            return;
        stateOld = state;
        StopRoutines();
        if (state != KnockTextState.None)
            Run(state switch { KnockTextState.Appear => Appear(), KnockTextState.Fading => Fade(), _ => Rejoice() });
    }

    // Hidden, it would stand still for good.
    protected override void OnDisabled() => Destroy();

    public void SetColor(Colour color) => textMesh.Colour = color;
    public void SetNumber(int number) => textMesh.Text = number.ToString(CultureInfo.InvariantCulture);
    public void SetState(KnockTextState state, float duration) => (this.state, this.duration, nextState) = (state, duration, KnockTextState.None);
    public void SetNextState(KnockTextState state, float duration) => (nextState, nextDuration) = (state, duration);
    public void Success() => Get<Animator>()?.SetBool("Success", true);

    /// <summary>Takes the whole number away, not this component alone.</summary>
    public new void Destroy()
    {
        if (Owner.IsAlive)
            Owner.Destroy();
    }

    IEnumerator<Wait?> Appear()
    {
        var size = Size;
        yield return Wait.For(AnimationUtils.Scale(Owner, size, size + Pop, duration / 2));
        yield return Wait.For(AnimationUtils.Scale(Owner, size + Pop, size, duration / 2));
        if (nextState != KnockTextState.None)
            SetState(nextState, nextDuration);
    }

    IEnumerator<Wait?> Fade()
    {
        var start = Owner.LocalPosition;
        return Over(duration, share => (Owner.LocalPosition, Alpha) = (start - share * Sinking * Vector3.UnitY, 1 - share));
    }

    IEnumerator<Wait?> Rejoice()
    {
        Success();
        var (size, alpha) = (Size, Alpha);
        yield return Wait.For(Over(duration, share => (Size, Alpha) = (Interpol(Equations.BounceEaseOut, share, size, Growth, 1), float.Lerp(alpha, 1, share))));
        yield return Wait.For(Over(VanishSeconds, share => (Size, Alpha) = ((size + Growth) * (1 - share), 1 - share)));
        Destroy();
    }

    static IEnumerator<Wait?> Over(float seconds, Action<float> show)
    {
        for (var elapsed = Clock.Delta; elapsed < seconds; elapsed += Clock.Delta)
        {
            show(elapsed / seconds);
            yield return null;
        }
        show(1);
    }
}
