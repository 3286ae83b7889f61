namespace Quillfen.Tallyvale;

/// <summary>Lets a card, a chest or a machine hop for "yes" and shake for "no".</summary>
public sealed class AutoBounce : Component
{
    public double m_StartTime;
    public bool m_DoBounce, m_DoNoNo;
    public Vector3 m_StartScale = Vector3.One;
    public float m_TimeBounceLength = 0.8f, m_BounceStrength = 0.6f;

    /// <summary>In degrees.</summary>
    public float m_NoNoStrength = 45;

    protected override void OnStarted() => CopyScale();

    protected override void OnFrame()
    {
        var share = (float)(Clock.Time - m_StartTime) / m_TimeBounceLength;
        var goesOn = share <= 1;
        if (m_DoBounce)
            Owner.LocalScale = goesOn ? new(new Vector2(Swing(share, m_BounceStrength)), 1) : m_StartScale;
        if (m_DoNoNo)
            Owner.LocalAngles = goesOn ? new(0, 0, Swing(share, m_NoNoStrength)) : default;
        m_DoBounce &= goesOn;
        m_DoNoNo &= goesOn;
    }

    public void StartBounce() => (m_DoBounce, m_StartTime) = (true, Clock.Time);
    public void StartNoNo() => (m_DoNoNo, m_StartTime) = (true, Clock.Time);

    /// <summary>The present size is the one to come back to.</summary>
    public void CopyScale() => m_StartScale = Owner.LocalScale;

    float Swing(float share, float strength) => m_StartScale.X * (strength * MathF.Sin(share * 7 * 3.14f) * MathF.Exp(-3 * share) + 1);
}
