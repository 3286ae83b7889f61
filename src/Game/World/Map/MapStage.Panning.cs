using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

// How the map follows a finger or the mouse, and slides on when it is let go.
public sealed partial class MapStage
{
    const float MoveSoundGap = 0.6f;

    /// <summary>Share of the screen's height that a press must travel before it is a pan.</summary>
    public float draggingDeltaPercentage = 0.1f;

    /// <summary>Seconds for which a pan outlasts its release, so that lifting the finger is no tap.</summary>
    public float draggingEndDuration = 0.2f;

    /// <summary>Of the slide: the speed at which it stops, how fast it slows down, and what an edge leaves of it.</summary>
    public float epsilon = 0.001f, deceleration = 0.88f, reboundFactor = 0.2f;

    public bool dragging;

    bool draggingEnd;
    float draggingLapseElapsed;
    double LastMoveSound = double.MinValue;

    /// <summary>On the screen, in pixels; the speed in pixels a frame.</summary>
    Vector2 draggingStartPosition, lastTouchPosition, slowingDownVelocity;

    static bool IsCoveredByBasket => BkBasket.Inst is { m_IsOpen: true };

    protected override void OnLateFrame()
    {
        if (!navigationEnabled || IsCoveredByBasket)
        {
            StopPanning();
            return;
        }
        FollowPointer(World.Input.Primary, isFinger: World.Input.Touches.Count > 0);
        if (draggingEnd && (draggingLapseElapsed += Clock.Delta) >= draggingEndDuration)
            dragging = draggingEnd = false;
        Slide();
    }

    public bool GetBlockNavigation() => dragging;

    /// <summary>Moves the picture by so many pixels, as far as it goes.</summary>
    public void Navigate(float dx, float dy) =>
        container.LocalPosition = ClampPosition(container.LocalPosition + new Vector3(dx, dy, 0) * (2 * HalfHeight / World.Screen.Height));

    /// <summary>The map has no depth to move in.</summary>
    public void Navigate(float dx, float dy, float dz) => Navigate(dx, dy);

    void FollowPointer(PointerState pointer, bool isFinger)
    {
        var step = pointer.Position - lastTouchPosition;
        lastTouchPosition = pointer.Position;
        if (pointer.Pressed)
        {
            StopPanning();
            draggingStartPosition = pointer.Position;
            if (!isFinger)
                PlayMoveSound();
        }
        else if (pointer.Held && dragging)
            Navigate(step.X, step.Y);
        else if (pointer.Held)
            dragging = Vector2.Distance(pointer.Position, draggingStartPosition) > draggingDeltaPercentage * World.Screen.Height;
        else if (pointer.Released && dragging)
        {
            draggingEnd = true;
            slowingDownVelocity = World.Input.PointerWasTakenAway ? default : step;
            if (isFinger)
                PlayMoveSound();
        }
    }

    void Slide()
    {
        if (slowingDownVelocity.Length() <= epsilon)
        {
            slowingDownVelocity = default;
            return;
        }
        var (place, speed) = (container.LocalPosition, slowingDownVelocity);
        if (speed.X < 0 && place.X <= GetMinX() || speed.X > 0 && place.X >= GetMaxX())
            speed = reboundFactor * new Vector2(-speed.X, speed.Y);
        else if (speed.Y < 0 && place.Y <= GetMinY() || speed.Y > 0 && place.Y >= GetMaxY())
            speed = reboundFactor * new Vector2(speed.X, -speed.Y);
        Navigate(speed.X, speed.Y);
        slowingDownVelocity = speed / (1 + deceleration * Clock.Delta);
    }

    void StopPanning() => (dragging, draggingEnd, draggingLapseElapsed, slowingDownVelocity) = (false, false, 0, default);

    void PlayMoveSound()
    {
        if (Clock.Time - LastMoveSound < MoveSoundGap)
            return;
        LastMoveSound = Clock.Time;
        SoundMgr.PlaySoundOnCam(Sounds.MoveDecor3, 0.1f);
    }
}
