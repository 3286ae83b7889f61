using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

// What an apple looks like. Unless it is told to grow, it is ripe.
public sealed partial class AppleItem
{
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

    public float m_ShakeStartTime = -1;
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
            ripeningSound.Play("Sound/AppleBirth", 0.4f);
    }

    void SetSize(float size, float y)
    {
        (m_Sprite.LocalScale, m_Sprite.LocalPosition) = (new(size, size, 1), new(0, y, m_PosDecalZ));
        m_SpriteGroundShadow.Owner.LocalScale = shadowSize * m_Sprite.LocalScale;
    }

    void WobbleNowAndThen()
    {
        var time = Clock.Time - m_ShakeStartTime;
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
