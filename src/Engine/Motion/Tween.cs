using System.Runtime.CompilerServices;

namespace Quillfen.Engine;

/// <summary>A short change on game time. It can be awaited, goes on while its object is hidden, and ends with it.</summary>
public sealed class Tween
{
    readonly TaskCompletionSource end = new();
    readonly float seconds;
    readonly Action<float> show;
    float elapsed;

    internal Tween(SceneObject thing, object subject, float seconds, Action<float> show) => (Thing, Subject, this.seconds, this.show) = (thing, subject, seconds, show);

    public bool IsOver { get; private set; }

    internal SceneObject Thing { get; }

    /// <summary>What it changes: of two tweens for one subject on one object, the later one stops the other.</summary>
    internal object Subject { get; }

    /// <summary>Leaves things as they are now.</summary>
    public void Stop() => IsOver = true;

    /// <summary>Jumps to its end.</summary>
    public void Finish() => Advance(float.PositiveInfinity);

    /// <summary>Goes on when it has ended or was stopped; cancelled if its object was destroyed.</summary>
    public TaskAwaiter GetAwaiter() => end.Task.GetAwaiter();

    internal void Advance(float time)
    {
        if (IsOver |= !Thing.IsAlive)
            return;
        elapsed += time;
        IsOver = elapsed >= seconds;
        try
        {
            show(IsOver ? 1 : elapsed / seconds);
        }
        catch (Exception e)
        {
            Stop();
            Log.Fault(e, $"a tween of {Thing}");
        }
    }

    internal void TellEnd() => _ = Thing.IsAlive ? end.TrySetResult() : end.TrySetCanceled();
}

/// <summary>Starts tweens.</summary>
public static class Tweens
{
    const string Scale = nameof(Scale);

    /// <summary>Calls back in every frame with the share of the time that has passed, the last time with 1.</summary>
    public static Tween Tween(this SceneObject thing, object subject, float seconds, Action<float> show) => thing.World.Tweens.Start(new(thing, subject, seconds, show));

    public static Tween FadeTo(this ControlGroup group, float alpha, float seconds)
    {
        var from = group.Alpha;
        return group.Owner.Tween(group, seconds, share => group.Alpha = float.Lerp(from, alpha, EaseOut(share)));
    }

    public static Tween TintTo(this Visual visual, Colour colour, float seconds)
    {
        var from = visual.Colour;
        return visual.Owner.Tween(visual, seconds, share => visual.Colour = Colour.Mix(from, colour, EaseOut(share)));
    }

    /// <summary>The object jumps out and springs back to its size, also when it is punched again meanwhile.</summary>
    /// <param name="vibrato">Swings in a second; there are at least two.</param>
    /// <param name="elasticity">How far it swings below its size, from 0 to 1.</param>
    public static Tween Punch(this SceneObject thing, float strength = 0.3f, float seconds = 0.4f, int vibrato = 2, float elasticity = 1)
    {
        thing.World.Tweens.Find(thing, Scale)?.Finish();
        var (rest, swings) = (thing.LocalScale, Math.Max(2, (int)(vibrato * seconds)));
        return thing.Tween(Scale, seconds, share =>
        {
            // The first swings are the quickest.
            var progress = MathF.Sqrt(share * swings * (swings + 1) + 0.25f) - 0.5f;
            var swing = Math.Min((int)progress, swings - 1);
            var bump = share == 1 ? 0 : float.Lerp(Turn(swing), Turn(swing + 1), EaseOut(progress - swing));
            thing.LocalScale = rest + new Vector3(bump, bump, 0);
        });

        // Out and back in turn, each time a little less.
        float Turn(int count)
        {
            if (count == 0)
                return 0;
            var height = strength * (swings - count) / (swings - 1);
            return count % 2 == 1 ? height : -elasticity * height;
        }
    }

    /// <summary>Says "no": to and fro around its place.</summary>
    public static Tween Shake(this Rect rect)
    {
        const float reach = 0.18f, seconds = 0.4f;
        rect.World.Tweens.Find(rect.Owner, rect)?.Finish();
        var rest = rect.Offset;
        return rect.Owner.Tween(rect, seconds, share => rect.Offset = rest + new Vector2(reach * (1 - share) * MathF.Sin(3 * MathF.Tau * share), 0));
    }

    static float EaseOut(float share) => share * (2 - share);
}

/// <summary>The tweens that run.</summary>
sealed class TweenRunner
{
    readonly List<Tween> tweens = [];

    public Tween? Find(SceneObject thing, object subject) => tweens.Find(tween => !tween.IsOver && tween.Thing == thing && tween.Subject.Equals(subject));

    public Tween Start(Tween tween)
    {
        Find(tween.Thing, tween.Subject)?.Stop();
        tweens.Add(tween);
        tween.Advance(0);
        return tween;
    }

    public void Step()
    {
        // Backwards: whoever hears of an end may start the next one, which begins in the next frame.
        for (var i = tweens.Count - 1; i >= 0; i--)
        {
            var tween = tweens[i];
            tween.Advance(Clock.Delta);
            if (!tween.IsOver)
                continue;
            tweens.RemoveAt(i);
            tween.TellEnd();
        }
    }
}
