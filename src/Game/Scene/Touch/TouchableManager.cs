namespace Quillfen.Tallyvale.Utilities;

/// <summary>
/// Hands every finger, or else the mouse, to the nearest thing under it. What was pressed stays bound to the finger
/// until it is let go, wherever that is.
/// </summary>
public sealed class TouchableManager(World world) : IInitializable, ITickable, IDisposable
{
    /// <summary>What happened in this frame.</summary>
    public enum TouchState { ClickDown, ClickUp, Stationnary, Drag, None }

    /// <summary>Pixels that a mouse may move before its press is a drag. A finger has no such tolerance.</summary>
    const float m_MouseScrollThreshold = 2;

    /// <summary>Seconds after which a mouse at rest holds still again.</summary>
    const float m_DragTimeTreshold = 0.5f;

    static readonly string[] transparentLayers = ["Puzzle", "Ground", Layers.IgnoreRaycast];

    public static TouchableManager? Instance;

    /// <summary>While set, nothing can be touched.</summary>
    public bool m_BlockInput;

    /// <summary>Show what the fingers do, where a developer scene sets them.</summary>
    public TextMesh? Debug1, Debug2;

    readonly List<Touchable> m_LTouchable = new(100);

    /// <summary>What each finger came down on, whether it holds that or not; where on the screen, and whether clouds or a curtain hid it.</summary>
    readonly Dictionary<int, (Touchable? Thing, Vector2 Place, bool OnCover)> under = [];

    Vector2 m_MousePosStart, m_MouseLastPos;
    double m_StartDragTime;
    bool hold;
    Touchable? focused;

    public TouchState CurrentState { get; private set; } = TouchState.None;

    /// <summary>A drag has begun since the last press.</summary>
    public bool HasStartDraging { get; private set; }

    /// <summary>What was addressed last in this frame.</summary>
    public Touchable? CurrentTouchable { get; private set; }

    public void Initialize() => ManualStart();

    public void Tick() => ManualUpdate();

    public void Dispose()
    {
        if (Instance == this)
            Instance = null;
    }

    public void ManualStart()
    {
        Instance = this;
        m_LTouchable.Clear();
    }

    public void ManualUpdate()
    {
        CurrentState = TouchState.None;
        if (!m_BlockInput)
        {
            var hasFingers = world.Input.Touches.Count > 0;
            if (hasFingers)
                DispatchTouches();
            else
                under.Clear();
            if (!hasFingers || world.Input.PointerWasTakenAway) // a frame later, the end of the mouse's press would pass for a click
                DispatchMouse();
        }
        if (CurrentState == TouchState.None)
        {
            CurrentTouchable = null;
            HasStartDraging = false;
        }
    }

    public void Register(Touchable touchable)
    {
        if (!m_LTouchable.Contains(touchable))
            m_LTouchable.Add(touchable);
        touchable.MTouchManager = this;
    }

    public void UnRegister(Touchable touchable)
    {
        m_LTouchable.Remove(touchable);
        touchable.MTouchManager = null;
    }

    /// <summary>What a tap at this screen position reaches. The nearest thing counts alone, even if it cannot be touched.</summary>
    public Touchable? GetTouchableAtPosition(Vector2 position)
    {
        if (world.Visuals.MainCamera == null || world.Physics.HitOnScreen(position, transparentLayers) is not { } hit)
            return null;
        return hit.Get<Touchable>() ?? hit.Owner.Parent?.Get<Touchable>();
    }

    /// <summary>What this finger holds.</summary>
    public Touchable? GetTouchableFromTouchID(int id)
    {
        foreach (var touchable in m_LTouchable)
            if (touchable.m_ID == id && touchable.IsAlive)
                return touchable;
        return null;
    }

    void DispatchTouches()
    {
        var touches = world.Input.Touches;
        if (Debug1 != null)
            Debug1.Text = $"TouchCount :{touches.Count} multitoucheenabled True";
        for (var i = 0; i < touches.Count; i++)
            switch (touches[i].Phase)
            {
                case TouchPhase.Began: Begin(touches[i]); break;
                case TouchPhase.Moved: GoOn(touches[i], TouchState.Drag); break;
                case TouchPhase.Stationary: GoOn(touches[i], TouchState.Stationnary); break;
                default: End(touches[i]); break;
            }
    }

    void Begin(Touch touch)
    {
        HasStartDraging = false;
        CurrentState = TouchState.ClickDown;
        under[touch.Id] = (GetTouchableAtPosition(touch.Position), touch.Position, ScTreasure.IsCovered);
        Take(touch);
    }

    /// <summary>A hand that brushes the screen does not take from a finger what it holds.</summary>
    void Take(Touch touch)
    {
        var (thing, place, onCover) = under.GetValueOrDefault(touch.Id);
        if (thing is not { IsAlive: true } touchable || !world.Input.Rests(touchable.m_ID))
            return;
        Register(touchable);
        CurrentTouchable = touchable;
        touchable.m_ID = touch.Id;
        touchable.TakeHold(place, onCover);
    }

    void GoOn(Touch touch, TouchState state)
    {
        HasStartDraging |= state == TouchState.Drag;
        CurrentState = state;
        if (GetTouchableFromTouchID(touch.Id) is not { } touchable)
        {
            // Whoever holds it may have let go meanwhile, or rest.
            if (!world.Input.Rests(touch.Id))
                Take(touch);
            return;
        }
        CurrentTouchable = touchable;
        if (state == TouchState.Drag)
            touchable.OnDrag();
        else
            touchable.OnStationnary();
        touchable.OnTouchOver();
    }

    void End(Touch touch)
    {
        CurrentState = TouchState.ClickUp;
        Tell($"finger {touch.Id} just released ...");
        if (GetTouchableFromTouchID(touch.Id) is not { } touchable)
        {
            Tell($"finger {touch.Id} cantfind s {m_LTouchable.Count}");
            return;
        }
        Tell($"finger obj {touch.Id} was found");
        CurrentTouchable = touchable;
        if (!world.Input.PointerWasTakenAway)
            touchable.FollowToEnd();
        touchable.m_ID = -1;
        touchable.LetGo();
        // Two fingers on one thing are one tap or one pan: the other does nothing until it moves.
        foreach (var (finger, (thing, _, _)) in under)
            if (thing == touchable)
                world.Input.LetRest(finger);
        Tell($"finger {touch.Id} was released");
    }

    void Tell(string text)
    {
        if (Debug2 != null)
            Debug2.Text = text;
    }

    void DispatchMouse()
    {
        var input = world.Input;
        var pointer = input.MousePosition;
        if (focused is { IsAlive: false })
            focused = null;
        if (hold && !input.PointerWasTakenAway)
            HoldMouse(pointer);
        if (input.MousePressed)
        {
            CurrentState = TouchState.ClickDown;
            hold = true;
            HasStartDraging = false;
            m_MousePosStart = m_MouseLastPos = pointer;
            m_StartDragTime = Clock.Time;
            focused = GetTouchableAtPosition(pointer);
            CurrentTouchable = focused;
            focused?.TakeHold(pointer, ScTreasure.IsCovered);
        }
        // The button may have come up unseen, while fingers were on the screen.
        if (input.MouseReleased || hold && !input.MouseHeld)
        {
            CurrentState = TouchState.ClickUp;
            hold = false;
            var released = focused;
            focused = null;
            released?.LetGo();
        }
    }

    void HoldMouse(Vector2 pointer)
    {
        if (Vector2.Distance(pointer, m_MousePosStart) > m_MouseScrollThreshold)
        {
            HasStartDraging = true;
            CurrentState = TouchState.Drag;
            focused?.OnDrag();
        }
        else
        {
            CurrentState = TouchState.Stationnary;
            focused?.OnStationnary();
        }
        if (Vector2.Distance(pointer, m_MouseLastPos) > m_MouseScrollThreshold)
        {
            m_MouseLastPos = pointer;
            m_StartDragTime = Clock.Time;
        }
        else if (Clock.Time - m_StartDragTime > m_DragTimeTreshold)
        {
            m_MousePosStart = m_MouseLastPos = pointer;
            m_StartDragTime = Clock.Time;
        }
        focused?.OnTouchOver();
    }
}
