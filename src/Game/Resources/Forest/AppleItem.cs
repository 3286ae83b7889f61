using Quillfen.Tallyvale.Core.Parallax;
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>An apple grows on its tree, falls at the first tap and flies to its counter at the second.</summary>
public sealed class AppleItem : ItemBase
{
    /// <summary>Saved as its number.</summary>
    public enum State { Growing, OnTree, Falling, GoToPacker, GoToBasket, None }

    /// <summary>How far above the ground the middle of a lying apple is, and the share of its speed that a bounce leaves.</summary>
    const float LyingHeight = 0.35f, Bounciness = 0.33f;

    /// <summary>No apple lies nearer than this: the ground would be below the screen.</summary>
    const float NearestDepth = -2.5f;

    public State m_State = State.OnTree, m_StatePrec = State.None;

    /// <summary>Its age, for as long as it grows.</summary>
    public TimeSpan m_StateLength;

    /// <summary>Seconds until it is ripe. On a tree, those of the tree.</summary>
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
                SoundMgr.PlaySoundOnCam(Sounds.AppleBounce, 0.1f * speed);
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
        SoundMgr.PlaySoundOnCam(Sounds.OneOf(Sounds.AppleDetach), 0.4f);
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
        ActivatePhysic(false); // the next tap is meant for the apple behind it
        base.SendToBasket();
    }

    // What an apple looks like. Unless it is told to grow, it is ripe.

    /// <summary>How far below its middle an apple stands; its picture grows and leans about that point.</summary>
    const float Underside = 0.443f;

    /// <summary>The height at which its shadow has faded away.</summary>
    const float m_FactAlphaFromHeightShadow = 1;

    static readonly Vector3 shadowSize = new(0.7f, 0.1f, 1);

    // Apples that began together ripen together.
    static readonly SoundThrottle ripeningSound = new(0.1f);

    /// <summary>Carries its pictures.</summary>
    public readonly SceneObject m_Sprite = new("Picture", y: -Underside);

    public readonly Sprite m_SpriteApple = new(), m_SpriteAppleGrowing = new();
    public readonly Sprite m_SpriteGroundShadow = new("items/ground-shadow") { Colour = Colour.Clear };

    /// <summary>Each picture has a depth of its own, so that apples that touch keep their order.</summary>
    public float m_PosDecalZ = Chance.Between(-0.1f, -0.05f);

    /// <summary>In degrees.</summary>
    public float m_MaxTiltDegree = 40, m_Tilt, m_TiltTarget;

    public double m_ShakeStartTime = -1;
    public bool m_ShowGrowing, m_SonAppleBirthDone;

    /// <summary>The children of its object: the pictures with the shape for taps, and the shadow.</summary>
    internal SceneObject[] BuildParts(string picture, float pictureScale)
    {
        m_SpriteApple.Picture = picture;
        m_Sprite.Add(new CircleCollider(0.65f) { Centre = new(0, Underside, 0) });
        m_Sprite.Add(new SceneObject("Fruit", y: Underside, scale: pictureScale) { m_SpriteApple, m_SpriteAppleGrowing });
        var shadow = new SceneObject("Shadow") { m_SpriteGroundShadow };
        shadow.LocalScale = shadowSize;
        return [m_Sprite, shadow];
    }

    void StartStateGrowing()
    {
        (m_ShowGrowing, m_SonAppleBirthDone) = (true, false);
        Owner.SetHittable(false);
        m_SpriteApple.Enabled = false;
        m_SpriteAppleGrowing.Picture = null;
    }

    public void StartStateOnTree()
    {
        m_ShowGrowing = false;
        Owner.SetHittable(true);
        m_SpriteApple.Enabled = true;
        m_SpriteAppleGrowing.Picture = null;
        SetSize(1, -Underside);
    }

    void ShowGrowth()
    {
        var age = (float)m_StateLength.TotalSeconds;
        var share = Math.Clamp(age / m_AppleGrowingDelay, 0, 1);
        m_SpriteAppleGrowing.Picture = share switch
        {
            <= 0.1f => null,
            < 0.4f => "stages/forest/apple-growing-1",
            < 0.75f => "stages/forest/apple-growing-2",
            _ => "stages/forest/apple-growing-3",
        };
        var size = 0.2f + 0.6f * share;
        SetSize(size, 0.55f - size); // it hangs from its stalk
        if (m_SonAppleBirthDone || age < m_AppleGrowingDelay - 0.6f)
            return;
        m_SonAppleBirthDone = true;
        if (BkBasket.Inst is not { m_IsOpen: true })
            ripeningSound.Play(Sounds.AppleBirth, 0.4f);
    }

    void SetSize(float size, float y)
    {
        (m_Sprite.LocalScale, m_Sprite.LocalPosition) = (new(size, size, 1), new(0, y, m_PosDecalZ));
        m_SpriteGroundShadow.Owner.LocalScale = shadowSize * m_Sprite.LocalScale;
    }

    void WobbleNowAndThen()
    {
        var time = (float)(Clock.Time - m_ShakeStartTime);
        if (time < 1)
            FX_Shake(time);
        else if (Chance.Whole(0, 1000) <= 2)
            m_ShakeStartTime = Clock.Time;
    }

    void CastShadow(float ground)
    {
        var place = Owner.Position;
        var height = Math.Clamp((place.Y - ground) / m_FactAlphaFromHeightShadow, 0, 1);
        var lean = MathF.Sin(float.DegreesToRadians(m_Tilt));
        m_SpriteGroundShadow.Colour = Colour.Black.WithAlpha(0.5f * (1 - height));
        m_SpriteGroundShadow.Owner.Position = new(place.X - 0.2f * lean, ground - 0.1f * Math.Abs(lean), place.Z + 0.02f);
    }

    public override void SetIsInBasket(bool isInBasket)
    {
        base.SetIsInBasket(isInBasket);
        if (isInBasket && m_ShowGrowing)
            StartState(State.OnTree);
    }

    public override void FX_BasketMove(float dx) => m_TiltTarget = Math.Clamp(40 * dx, -m_MaxTiltDegree, m_MaxTiltDegree);

    void LeanInBasket()
    {
        m_SpriteGroundShadow.Colour = Colour.Clear;
        if (m_IsInHand || m_Tilt == m_TiltTarget)
            return;
        var halfway = (m_Tilt + m_TiltTarget) / 2;
        SmallTilt(Math.Abs(halfway - m_TiltTarget) < 0.01f ? m_TiltTarget : halfway);
    }

    public void SmallTilt(float degrees)
    {
        m_Tilt = Math.Clamp(degrees, -m_MaxTiltDegree, m_MaxTiltDegree);
        m_Sprite.LocalAngles = new(0, 0, m_Tilt);
    }
}
