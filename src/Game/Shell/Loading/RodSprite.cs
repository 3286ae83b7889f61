namespace Quillfen.Tallyvale;

/// <summary>Shows a number as a rod of 1 to 10 units, with a full tens rod beside it above 10, and a marker for its power of ten.</summary>
public sealed class RodSprite : Component, IConfigurable
{
    public int m_Value, m_TenPow;
    public float m_Alpha = 1;
    public bool m_SquareHead;

    /// <summary>Pictures for 1 to 10 units: with a square head, and plain.</summary>
    public string[] m_LRodSprite = [], m_LRodSprite2 = [];

    /// <summary>Markers for 10, 100 and 1,000.</summary>
    public string[] m_LPowSprite = [];

    /// <summary>Colours of the marker for 1 to 10 units.</summary>
    public Colour[] m_LColor = [];

    public Sprite? m_RodSpriteRenderer, m_Rod10SpriteRenderer, m_PowSpriteRenderer;

    public int Value
    {
        get => m_Value;
        set => SetValue(value);
    }

    public int TenPow
    {
        get => m_TenPow;
        set => SetPow(value);
    }

    public float Alpha
    {
        get => m_Alpha;
        set => SetAlpha(value);
    }

    public bool SquareHead
    {
        get => m_SquareHead;
        set
        {
            m_SquareHead = value;
            SetValue(m_Value);
        }
    }

    public void SetValue(int value)
    {
        m_Value = Math.Max(1, value);
        if (m_Rod10SpriteRenderer == null)
            return;
        m_Rod10SpriteRenderer.Owner.Active = m_Value > 10;
        var units = (m_Value - 1) % 10;
        m_RodSpriteRenderer!.Picture = (m_SquareHead ? m_LRodSprite : m_LRodSprite2)[units];
        m_PowSpriteRenderer!.Owner.LocalPosition = new(0, m_SquareHead ? 0.7f : m_Value * 0.5f + 0.2f, 0);
        m_PowSpriteRenderer.Colour = m_LColor[units].WithAlpha(m_PowSpriteRenderer.Alpha);
    }

    public void SetPow(int power)
    {
        m_TenPow = Math.Clamp(power, 0, 3);
        m_PowSpriteRenderer!.Picture = m_TenPow == 0 ? null : m_LPowSprite[m_TenPow - 1];
    }

    public void SetAlpha(float alpha)
    {
        m_Alpha = Math.Clamp(alpha, 0, 1);
        m_RodSpriteRenderer!.Alpha = m_Alpha;
        if (m_Rod10SpriteRenderer != null)
            m_Rod10SpriteRenderer.Colour = m_RodSpriteRenderer.Colour;
        m_PowSpriteRenderer!.Alpha = 1;
    }

    public bool CanConfig(IConfig config) => config is NumConfig or RodConfig;

    public void Configure(IConfig config)
    {
        if (config is NumConfig number)
            (Value, TenPow, Owner.Position) = (number.Value, number.TenPower, number.Position);
        else if (config is RodConfig rod)
        {
            (Value, TenPow, Alpha, Owner.Position) = (rod.Value, rod.TenPow, rod.Alpha, rod.Position);
            SquareHead = rod.SquareHead;
        }
    }

    public IConfig GetConfig() => new RodConfig { Value = m_Value, TenPow = m_TenPow, Alpha = m_Alpha };
}
