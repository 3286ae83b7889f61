using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Routines that move, fade and scale things along the easing curves. Each ends quietly when its thing is gone.</summary>
public static class AnimationUtils
{
    /// <summary>Eases the local place; the depth stays.</summary>
    public static IEnumerator<Wait?> Move(SceneObject target, Vector3 from, Vector3 to, float duration, Equations equationX, Equations equationY)
    {
        if (!target.IsAlive)
            yield break;
        target.LocalPosition = from;
        for (var elapsed = 0f; elapsed < duration && target.IsAlive;)
        {
            elapsed += Clock.Delta;
            var x = Interpol(equationX, elapsed, from.X, to.X - from.X, duration);
            var y = Interpol(equationY, elapsed, from.Y, to.Y - from.Y, duration);
            target.LocalPosition = new(x, y, from.Z);
            yield return null;
        }
    }

    public static IEnumerator<Wait?> Move(float delay, SceneObject target, Vector3 from, Vector3 to, float duration,
        Equations equationX, Equations equationY, bool destroy = false, bool activate = true)
    {
        if (!target.IsAlive)
            yield break;
        yield return Wait.Seconds(delay);
        if (!target.IsAlive)
            yield break;
        if (activate && !target.IsActiveInScene)
            target.Active = true;
        yield return Wait.For(Move(target, from, to, duration, equationX, equationY));
        if (destroy && target.IsAlive)
            target.Destroy();
    }

    public static IEnumerator<Wait?> PlaySoundDelayed(float delay, string path, float volume = 1, bool loop = false, float time = 0)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        SoundMgr.PlaySoundOnCam(path, volume, loop, time);
    }

    /// <summary>Eases the alpha of a sprite or a text.</summary>
    public static IEnumerator<Wait?> Fade(Visual target, float from, float to, float duration,
        Equations equation = Equations.Linear, bool deactivateOnInvisible = false)
    {
        if (!target.IsAlive)
            yield break;
        var colour = target.Colour;
        target.Colour = colour.WithAlpha(from);
        if (to > 0 && !target.Owner.IsActiveInScene)
            target.Owner.Active = true;
        for (var elapsed = 0f; elapsed < duration;)
        {
            elapsed += Clock.Delta;
            target.Colour = colour.WithAlpha(Interpol(equation, elapsed, from, to - from, duration));
            yield return null;
            if (!target.IsAlive)
                yield break;
        }
        target.Colour = colour.WithAlpha(to);
        if (to == 0 && deactivateOnInvisible)
            target.Owner.Active = false;
    }

    /// <summary>Eases the size with a small overshoot. All three axes are scaled, whatever the flags say.</summary>
    public static IEnumerator<Wait?> Scale(SceneObject target, float from, float to, float duration, bool sx = false, bool sy = false, bool sz = false)
    {
        for (var elapsed = 0f; elapsed < duration && target.IsAlive;)
        {
            elapsed += Clock.Delta;
            target.LocalScale = new(BackEaseOut(elapsed, from, to - from, duration));
            yield return null;
        }
    }

    public static IEnumerator<Wait?> Scale(float delay, SceneObject target, float from, float to, float duration, bool sx = false, bool sy = false, bool sz = false)
    {
        if (delay > 0)
            yield return Wait.Seconds(delay);
        yield return Wait.For(Scale(target, from, to, duration, sx, sy, sz));
    }
}
