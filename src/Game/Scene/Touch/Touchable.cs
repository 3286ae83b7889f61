namespace Quillfen.Tallyvale.Utilities;

/// <summary>Something a child can tap or drag. It needs a collider on its object or on one directly below.</summary>
public class Touchable : Component
{
    public delegate void TouchEvent(Touchable touchable);

    /// <summary>How far a child's tap may slip, as a share of the screen's height, and from where on it is surely a pan.</summary>
    const float TapSlip = 0.05f, Pan = 0.1f;

    /// <summary>The finger that holds it, or -1.</summary>
    public int m_ID = -1;

    /// <summary>Whether the dispatcher knows it.</summary>
    public bool Started;

    // One handler each, for the owner.
    public Action? m_TouchDown, m_TouchUp, m_TouchOver, m_ClickedUp, m_Dragged, m_DraggedStart, m_Staionnary, m_TouchCanceled;

    // For whoever else wants to know.
    public event TouchEvent? OnDragStart, OnDragged, OnClicked, OnTouchDownEvent, OnTouchUpEvent, OnTouchCanceledEvent;

    /// <summary>This press has become a drag, so it will be no click.</summary>
    public bool m_Draged;

    bool m_IsHoldLast, m_IsHold, m_IsTouchedUp;

    public TouchableManager? MTouchManager;

    /// <summary>Where the finger was at the end of the last frame.</summary>
    public Vector3 m_TouchPosition;

    bool cameDownOnCover;

    /// <summary>How far the finger has got from where it came down, as a share of the screen's height.</summary>
    float way;

    /// <summary>Where on the screen the finger came down. At the release only this tells where a tap was: the finger is gone by then.</summary>
    public Vector2 PressedAt { get; private set; }

    /// <summary>The finger has stayed near where it came down. Whatever costs something asks this at the release: a drag buys nothing.</summary>
    public bool IsTap => way <= TapSlip;

    /// <summary>No tap that has slipped would go so far.</summary>
    public bool IsPan => way > Pan;

    /// <summary>It costs nothing, so a tap may slip further. But it leads away from what the child is doing, and a pan that begins on it must not.</summary>
    protected virtual bool IgnoresPans => false;

    float Distance => Vector2.Distance(GetMyTouchPosition().AsVector2(), PressedAt) / World.Screen.Height;

    public bool IsHold => m_IsHold;

    /// <summary>True in the frame after it was let go.</summary>
    public bool IsTouchedUp => m_IsTouchedUp;

    protected override void OnFrame()
    {
        if (!Started && TouchableManager.Instance != null)
        {
            TouchableManager.Instance.Register(this);
            Started = true;
        }
        ManualUpdate();
    }

    protected override void OnLateFrame()
    {
        m_IsTouchedUp = !m_IsHold && m_IsHoldLast;
        m_IsHoldLast = m_IsHold;
        if (OnDragged != null || m_IsHold)
            m_TouchPosition = GetMyTouchPosition();
    }

    protected override void OnDestroyed() => TouchableManager.Instance?.UnRegister(this);

    /// <param name="place">Where on the screen the finger came down, which may have been before it got hold of this.</param>
    /// <param name="onCover">The child saw something else there.</param>
    internal void TakeHold(Vector2 place, bool onCover)
    {
        (PressedAt, cameDownOnCover) = (place, onCover);
        OnTouchDown();
    }

    /// <summary>On a slow machine the last of a finger's way, or all of it, lies between two frames.</summary>
    internal void FollowToEnd()
    {
        if (m_Draged ? GetMyTouchPosition() != m_TouchPosition : Distance > TapSlip)
            OnDrag();
    }

    /// <summary>Nothing is bought, opened or entered that the child does not see.</summary>
    internal void LetGo()
    {
        var isSeen = Owner.IsActiveInScene && !cameDownOnCover && !ScTreasure.IsCovered;
        if (isSeen && !World.Input.PointerWasTakenAway && !(IgnoresPans && IsPan))
            OnTouchUp();
        else
            OnTouchCanceled();
    }

    public virtual void OnTouchDown()
    {
        (m_Draged, way) = (false, 0);
        m_TouchDown?.Invoke();
        OnTouchDownEvent?.Invoke(this);
    }

    public virtual void OnTouchUp()
    {
        m_TouchUp?.Invoke();
        OnTouchUpEvent?.Invoke(this);
        if (!m_Draged)
        {
            m_ClickedUp?.Invoke();
            OnClicked?.Invoke(this);
        }
        m_IsHold = false;
    }

    /// <summary>In place of a release that does not count, as when a dialog has ended the press: undo what it began, and do no more.</summary>
    public virtual void OnTouchCanceled()
    {
        m_TouchCanceled?.Invoke();
        OnTouchCanceledEvent?.Invoke(this);
        m_IsHold = false;
    }

    public virtual void OnDrag()
    {
        way = Math.Max(way, Distance);
        if (!m_Draged)
        {
            m_DraggedStart?.Invoke();
            // The handler may have taken the drag for itself.
            if (!m_Draged)
                OnDragStart?.Invoke(this);
        }
        m_Draged = true;
        m_Dragged?.Invoke();
        OnDragged?.Invoke(this);
    }

    public virtual void OnStationnary() => m_Staionnary?.Invoke();

    /// <summary>Every frame while it is held.</summary>
    public virtual void OnTouchOver()
    {
        m_IsHold = true;
        m_TouchOver?.Invoke();
    }

    /// <summary>Every frame, held or not.</summary>
    public virtual void ManualUpdate() { }

    /// <summary>Tells the listeners of a release that there was one.</summary>
    public void FireTouchUpEvent() => OnTouchUpEvent?.Invoke(this);

    /// <summary>Where on the screen the finger is that holds it, or else the mouse.</summary>
    public Vector3 GetMyTouchPosition()
    {
        var touches = World.Input.Touches;
        for (var i = 0; i < touches.Count; i++)
            if (touches[i].Id == m_ID && touches[i].Position != default)
                return new(touches[i].Position, 0);
        return new(World.Input.MousePosition, 0);
    }

    /// <summary>Pixels that the finger has moved to the right since the last frame.</summary>
    public float GetDeltaX() => GetMyTouchPosition().X - m_TouchPosition.X;

    /// <summary>Pixels that the finger has moved up since the last frame.</summary>
    public float GetDeltaY() => GetMyTouchPosition().Y - m_TouchPosition.Y;
}
