using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale;

/// <summary>A fish. No tap gathers it: its fisherman sends it to the counter.</summary>
public sealed class FishItem : ItemBase
{
    /// <summary>Each picture has a depth of its own, so that fish that touch keep their order.</summary>
    public float m_PosDecalZ = -0.1f;

    public Sprite? m_SpriteFish;
    public ParallaxMgr? m_ParallaxMgr;

    public override Model GetModelName() => Model.Fish;

    protected override void OnStarted()
    {
        base.OnStarted();
        m_PosDecalZ = Chance.Between(-0.1f, -0.05f);
        m_SpriteFish = Owner.GetBelow<Sprite>(includeInactive: true);
        m_SpriteFish?.Owner.LocalPosition = new(0, 0, m_PosDecalZ);
        SetIsInBasket(m_IsInBasket);
        m_ParallaxMgr = ParallaxMgr.FindParallaxMgr(Owner);
        if (m_ParallaxMgr == null && !m_IsInBasket)
            Log.Info($"{Owner.Path} is neither in the basket nor in a landscape.");
    }

    public override void SetIsInBasket(bool isInBasket)
    {
        base.SetIsInBasket(isInBasket);
        if (isInBasket)
            m_SpriteFish?.Enabled = true;
    }
}
