/*
 * Moves the clouds and stars of the hub's sky, frame by frame. Both clouds add a drift of their
 * own to the speed of the scroll area they are given, so a swipe carries them along, and both put
 * themselves back at the far edge once they have left. The star needs no scroll area: a routine
 * picks a new brightness now and then, and the frame step walks the sprite towards it.
 */
namespace Zumlo.Family;

/// <summary>Drifts to the left, is pushed by swipes, and comes back from the right.</summary>
public sealed class LinearCloud(ScrollArea directionalScrollSnap) : Component
{
    public float idleMovementSpeed = 1, scrollVelocityRatio = 0.02f;

    float offscreenX => Owner.GetAbove<Canvas>()!.Size.X;

    protected override void OnFrame()
    {
        // The speed is per second, so the frame rate does not matter. A swipe to the left has a
        // negative velocity and adds to the drift.
        var x = Owner.LocalPosition.X + Clock.Delta * (directionalScrollSnap.Velocity.X * scrollVelocityRatio - idleMovementSpeed);
        // With a canvas 16 wide, a cloud at -16 reappears at 16. One pushed to the right is held
        // at 16 and does not wrap, so it can drift in again.
        Owner.LocalPosition = Owner.LocalPosition with { X = x <= -offscreenX ? offscreenX : Math.Min(x, offscreenX) };
    }
}

/// <summary>Circles the middle of the wheel, and jumps back where nobody sees it.</summary>
public sealed class RadialCloud(ScrollArea directionalScrollSnap) : Component
{
    public float offscreenAngle = 18, angularSpeed = 1, lerpSpeed = 1, scrollVelocityRatio = 0.02f;

    protected override void OnFrame()
    {
        // Brings the angle into -180 to 180, as the edge test needs: 350 becomes -10.
        var angle = MathF.IEEERemainder(Owner.LocalAngles.Z, 360);
        var pushed = angle + (angularSpeed - directionalScrollSnap.Velocity.X * scrollVelocityRatio) * Clock.Delta;
        // Starts from the new angle and goes back towards the old one, which damps the step: at
        // lerpSpeed 1 and a frame of 0.02 seconds, 98 percent of it remains.
        angle = float.Lerp(pushed, angle, Math.Min(1, lerpSpeed * Clock.Delta));
        // Past 18 degrees it goes to -18, and the other way round. Exactly 18 is still inside, so
        // the landing place does not itself cause a jump.
        Owner.LocalAngles = new(0, 0, Math.Abs(angle) > offscreenAngle ? -Math.Sign(angle) * offscreenAngle : angle);
    }
}

/// <summary>Twinkles, in a size and shape like no other.</summary>
public sealed class SmallStar : Component
{
    Sprite image = null!;
    float targetAlpha, incrementSpeed = 0.1f;

    protected override void OnStarted()
    {
        var stretch = Chance.Between(0.75f, 1.25f);
        var initialScale = Owner.LocalScale * (Chance.Between(0, 1) > 0.5f ? new Vector3(stretch, 1, 1) : new(1, stretch, 1));
        Owner.LocalScale = initialScale * Chance.Between(0.5f, 2);
        Owner.LocalAngles = new(0, 0, Chance.Whole(0, 360));
        var initialAlpha = Chance.Between(0.5f, 0.75f);
        image = Get<Sprite>() ?? throw new InvalidOperationException($"{this} needs a {nameof(Sprite)}.");
        image.Colour = Colour.White.WithAlpha(initialAlpha);
        // Started last, when the sprite is known and has its first brightness.
        Run(Twinkle());
    }

    protected override void OnFrame()
    {
        var step = incrementSpeed * Clock.Delta;
        // The clamp stops at the target without overshooting: from 0.5 to 1 at a speed of 0.2
        // takes 2.5 seconds.
        image.Alpha += Math.Clamp(targetAlpha - image.Alpha, -step, step);
    }

    IEnumerator<Wait?> Twinkle()
    {
        while (true)
        {
            // Above 0.65 the star goes to full, below 0.35 it goes out, and between them it takes
            // a middle brightness. The next choice may come before the target is reached.
            targetAlpha = Chance.Between(0, 1) switch { > 0.65f => 1, < 0.35f => 0, _ => Chance.Between(0.25f, 0.75f) };
            incrementSpeed = Chance.Between(0.1f, 0.3f);
            yield return Wait.Seconds(Chance.Whole(1, 5));
        }
    }
}
