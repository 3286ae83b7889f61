using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>An apple grows on its tree, falls at the first tap and flies to its counter at the second.</summary>
public sealed partial class AppleItem : ItemBase
{
    public enum State { Growing, OnTree, Falling, GoToPacker, GoToBasket, None }

    /// <summary>How far above the ground the middle of a lying apple is, and the share of its speed that a bounce leaves.</summary>
    const float LyingHeight = 0.35f, Bounciness = 0.33f;

    /// <summary>No apple lies nearer than this: the ground would be below the screen.</summary>
    const float NearestDepth = -2.5f;

    public State m_State = State.OnTree, m_StatePrec = State.None;

    /// <summary>Its age, for as long as it grows.</summary>
    public TimeSpan m_StateLength;

    /// <summary>Seconds until it is ripe.</summary>
    public float m_AppleGrowingDelay = 120;

    /// <summary>How hard a tap throws it off its twig.</summary>
    public float m_TouchDown_VMax = 10;

    ParallaxMgr? m_ParallaxMgr;

    /// <summary>A ripe apple without a tree is only a picture of one, on its way to a dealer or a tray.</summary>
    bool IsToBePicked => m_State == State.OnTree && m_ParentGenerator != null;

    public override Model GetModelName() => Model.Apple;

    public override bool CanBeCollected() => m_State == State.OnTree;

    protected override void OnStarted()
    {
        base.OnStarted();
        m_ParallaxMgr = ParallaxMgr.FindParallaxMgr(Owner);
        if (m_ParallaxMgr == null && !m_IsInBasket && m_State == State.Falling)
            Log.Error($"{Owner.Path} is in no basket, and there is no ground for it to fall on.");
    }

    public void StartState(State state)
    {
        m_State = state;
        if (state == State.OnTree)
            StartStateOnTree();
        else if (state == State.Growing)
            StartStateGrowing();
    }

    public override void LogicUpdate(TimeSpan elapsed)
    {
        m_StatePrec = State.None;
        if (m_State != State.Growing)
            return;
        m_StateLength += elapsed;
        if (m_StateLength.TotalSeconds > m_AppleGrowingDelay)
            (m_State, m_StatePrec) = (State.OnTree, State.Growing);
    }

    public override void ManualUpdate()
    {
        if (m_ShowGrowing && m_State != State.Growing)
            StartStateOnTree();
        if (m_IsInBasket)
            LeanInBasket();
        else if (m_ParallaxMgr?.GetYGround(Owner.Position.Z) is { } ground)
        {
            if (m_State == State.Falling)
                Bounce(ground + LyingHeight);
            else if (m_State == State.Growing)
                ShowGrowth();
            else if (IsToBePicked)
                WobbleNowAndThen();
            CastShadow(ground);
        }
        m_StatePrec = m_State;
    }

    void Bounce(float floor)
    {
        var place = Owner.Position;
        if (place.Y >= floor)
            return;
        if (m_Rigidbody is { Velocity.Y: < 0 } body)
        {
            body.Velocity = Bounciness * new Vector3(body.Velocity.X, -body.Velocity.Y, 0);
            if (body.Velocity.Length() is var speed and > 1)
                SoundMgr.PlaySoundOnCam("Sound/AppleBounce", 0.1f * speed);
        }
        Owner.Position = new(place.X, floor, Math.Max(place.Z, NearestDepth));
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (m_IsInBasket)
            return;
        if (IsToBePicked)
            Pick();
        else if (m_State == State.Falling)
            Gather();
    }

    void Pick()
    {
        SoundMgr.PlaySoundOnCam($"Sound/AppleDetach#0{Chance.Whole(1, 6)}", 0.4f);
        LeaveGenerator();
        TutoManager.Instance?.m_TutoClicPosition_AppleOnTree?.SetUnderstood(true);
        TutoManager.Instance?.m_TutoClicPosition_AppleOnFloor?.SetTarget(Owner);
        Owner.LocalAngles = default; // it may have been wobbling
        if (AppleToolManager.Inst is { m_Packer: { } packer } tools && tools.PackerIsOpen())
            packer.CreateActionGoToPacker(this);
        else
            ThrowIt(m_TouchDown_VMax * new Vector2(-0.25f, 0.5f), m_TouchDown_VMax * new Vector2(0.25f, 1));
    }

    void Gather()
    {
        LeaveGenerator();
        TutoManager.Instance?.m_TutoClicPosition_AppleOnFloor?.SetUnderstood(true);
        SendToBasket();
    }

    public override void ThrowIt(Vector2 vMin, Vector2 vMax)
    {
        m_State = State.Falling;
        base.ThrowIt(vMin, vMax);
        SmallTilt(Chance.Between(-m_MaxTiltDegree, m_MaxTiltDegree));
    }

    public override void LeaveForPacker()
    {
        m_State = State.GoToPacker;
        base.LeaveForPacker();
    }

    public override void SendToBasket()
    {
        m_State = State.GoToBasket;
        ActivatePhysic(false);
        Owner.SetHittable(false); // the next tap is meant for the apple behind it
        base.SendToBasket();
    }
}
