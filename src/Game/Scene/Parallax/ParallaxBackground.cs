using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Core.Parallax;

/// <summary>Lies behind a whole stage: the child drags it, or anything in front of it, to move along the landscape.</summary>
[HookOrder(-10)] // moves the camera before everything that is placed by it
public sealed class ParallaxBackground : Touchable
{
    /// <summary>Seconds in which a touch may still become a tap.</summary>
    const float m_DragWaitTime = 0.04f;

    const float m_FactAttenuateSpeed = 0.25f;

    /// <summary>What a frame leaves of the speed of those before.</summary>
    const float Memory = 0.6f;

    public bool m_MoveOnX = true, m_MoveOnY;

    /// <summary>Of the camera, in world units per second.</summary>
    public Vector3 m_Speed;

    bool m_IsDragging;
    double m_DragStartTime, lastFollowed, LastMoveSound = double.MinValue, SoundBounceDone;
    Vector3 m_DragStartPosCamera, m_DragStartPosFinger, m_LastCamPos;
    ParallaxMgr? m_ParallaxMgr;
    List<Touchable> m_Touchables = [];

    /// <summary>What the child drags: the landscape itself, or anything in front of it.</summary>
    Touchable? m_Touchable;

    static SceneObject MainCamera => Camera.Main.Owner;

    protected override void OnStarted()
    {
        m_DraggedStart = () => OnOtherDragStart(this);
        SoundBounceDone = Clock.Time + 15; // the first pull after the start is no bounce
    }

    /// <summary>Follows the drags of everything that can be touched in the stage.</summary>
    public void InitializeParallaxMgr()
    {
        m_ParallaxMgr = ParallaxMgr.FindParallaxMgr(Owner);
        foreach (var touchable in m_Touchables)
        {
            touchable.OnDragStart -= OnOtherDragStart;
            touchable.OnDragged -= OnOtherDragged;
            touchable.OnTouchUpEvent -= OnOtherTouchUp;
            touchable.OnTouchCanceledEvent -= OnOtherTouchUp;
        }
        m_Touchables = m_ParallaxMgr?.Owner.GetAllBelow<Touchable>(includeInactive: true) ?? [];
        m_Touchables.Remove(this);
        foreach (var touchable in m_Touchables)
        {
            touchable.OnDragStart += OnOtherDragStart;
            touchable.OnDragged += OnOtherDragged;
            touchable.OnTouchUpEvent += OnOtherTouchUp;
            touchable.OnTouchCanceledEvent += OnOtherTouchUp;
        }
    }

    // A hand that rests, as a palm does, leaves the landscape to the one that pulls.
    void OnOtherDragStart(Touchable other)
    {
        if (other != m_Touchable && !Rests(m_Touchable))
            return;
        m_Touchable = other;
        DragStart();
    }

    void OnOtherDragged(Touchable other)
    {
        if (other != m_Touchable && !Rests(other))
            OnOtherDragStart(other);
        if (other == m_Touchable)
            Follow();
    }

    bool Rests(Touchable? hand) => hand == null || World.Input.Rests(hand.m_ID);

    void OnOtherTouchUp(Touchable other)
    {
        if (other == m_Touchable)
            (m_Touchable, m_IsDragging) = (null, false);
    }

    public void DragStart()
    {
        m_IsDragging = true;
        m_DragStartTime = Clock.Time;
        m_DragStartPosCamera = m_LastCamPos = MainCamera.Position;
        m_DragStartPosFinger = FingerPosition();
        if (Clock.Time - LastMoveSound < 0.6f)
            return;
        LastMoveSound = Clock.Time;
        SoundMgr.PlaySoundOnCam(Sounds.MoveDecor2, 0.1f);
    }

    public override void OnDrag()
    {
        base.OnDrag();
        OnOtherDragged(this);
    }

    void Follow()
    {
        if (!Owner.IsActiveInScene)
            return; // another stage came while the child went on dragging: the camera is no longer ours
        if (!m_MoveOnX && !m_MoveOnY)
        {
            m_IsDragging = false; // a show leads the camera: the drag begins anew where that leaves it
            return;
        }
        if (!m_IsDragging)
            DragStart();
        if (m_ParallaxMgr == null)
            InitializeParallaxMgr();
        if (Clock.Time - m_DragStartTime > m_DragWaitTime)
        {
            MainCamera.Position = FollowFinger();
            if (Clock.Delta > 0)
                m_Speed = Memory * m_Speed + (1 - Memory) * (MainCamera.Position - m_LastCamPos) / Clock.Delta;
        }
        else
            m_Speed = default;
        (m_LastCamPos, lastFollowed) = (MainCamera.Position, Clock.Time);
    }

    public override void OnTouchCanceled()
    {
        base.OnTouchCanceled();
        OnOtherTouchUp(this);
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        OnOtherTouchUp(this);
    }

    // Without the base: the dispatcher gets to know it at the first touch.
    protected override void OnFrame()
    {
        if (ScTreasure.Inst is not { m_GameIsStarted: true })
            return;
        // At each press: fruits, rocks and prices have come since the last one.
        if (m_ParallaxMgr == null || TouchableManager.Instance is { CurrentState: TouchableManager.TouchState.ClickDown })
            InitializeParallaxMgr();
        if (m_Touchable is { IsAlive: false })
            OnOtherTouchUp(m_Touchable); // nobody will tell of its release
        if (!m_IsDragging)
            Slide();
        else if (lastFollowed < Clock.Time)
            m_Speed *= Memory; // a mouse at rest is reported, a finger at rest is not
        // Behind all decor, wherever the camera is: any spot of the screen can be dragged.
        var view = MainCamera.Position;
        Owner.Position = new(view.X, view.Y, m_ParallaxMgr!.ZMax + 2);
    }

    /// <summary>After the release the camera slides on, and back if it went too far.</summary>
    void Slide()
    {
        var place = MainCamera.Position + m_Speed * Clock.Delta;
        var pull = 2 * m_ParallaxMgr!.XDepassementMax * Clock.Delta;
        if (place.X > m_ParallaxMgr.m_CamXMax)
            m_Speed.X -= pull;
        if (place.X < m_ParallaxMgr.m_CamXMin)
            m_Speed.X += pull;
        m_Speed *= Math.Max(1 - 2 * Clock.Delta, 0.5f);
        MainCamera.Position = BlockDepassementX(place);
    }

    Vector3 FollowFinger()
    {
        var way = FingerPosition() - m_DragStartPosFinger;
        var unit = World.Screen.Height / Camera.Main.HalfHeight;
        var place = m_DragStartPosCamera;
        if (m_MoveOnX)
            place = BlockDepassementX(place with { X = place.X - m_FactAttenuateSpeed * way.X / unit });
        if (m_MoveOnY)
            place.Y -= m_FactAttenuateSpeed * way.Y / unit;
        return place;
    }

    Vector3 FingerPosition() => (m_Touchable ?? this).GetMyTouchPosition();

    /// <summary>Keeps a place for the camera within the stage, with a sound when it bumps against an end.</summary>
    public Vector3 BlockDepassementX(Vector3 position)
    {
        BugFix.FailIfNull(m_ParallaxMgr, "m_ParallaxMgr is null");
        var low = m_ParallaxMgr.m_CamXMin - m_ParallaxMgr.XDepassementMax;
        var high = m_ParallaxMgr.m_CamXMax + m_ParallaxMgr.XDepassementMax;
        if (position.X >= low && position.X <= high)
            return position;
        if (Clock.Time - SoundBounceDone >= 1 && ScTreasure.Inst?.m_CurrentStage is not MapStage)
        {
            SoundMgr.PlaySoundOnCam(Sounds.DecorBounceBack, 0.4f);
            SoundBounceDone = Clock.Time;
        }
        return position with { X = Math.Clamp(position.X, low, high) };
    }
}
