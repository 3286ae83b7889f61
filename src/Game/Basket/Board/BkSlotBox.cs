namespace Quillfen.Tallyvale;

/// <summary>The lid of a chest or a machine, and the glow that asks for a digit on it.</summary>
public sealed class BkSlotBox : Component
{
    /// <summary>The same for every resource: in the colour of apples "write here" would look like "wrong".</summary>
    static readonly Colour gold = Colour.FromHex("FFD21F");

    /// <summary>From closed to open.</summary>
    public required SceneObject[] m_ASprite;

    public required SceneObject m_ParticuleWriting;
    public bool m_IsOpen, m_IsMoving;

    /// <summary>Set it in a debugger to see the lid move.</summary>
    public bool DoTest;

    public double m_StartTime;
    public float m_OpeningLength = 0.4f;

    protected override void OnCreated()
    {
        ShowFrame(0);
        m_ParticuleWriting.Active = false;
    }

    protected override void OnFrame()
    {
        if (DoTest)
            Open(!m_IsOpen);
        DoTest = false;
        if (!m_IsMoving)
            return;
        var (share, last) = ((float)(Clock.Time - m_StartTime) / m_OpeningLength, m_ASprite.Length - 1);
        var frame = Math.Clamp((int)MathF.Ceiling(share * m_ASprite.Length), 0, last);
        var next = m_IsOpen ? frame : last - frame;
        if (!World.Pictures.AreReadyFor(default, m_ASprite[next]))
            return; // rather than vanish the lid stays as it is
        ShowFrame(next);
        m_IsMoving = share < 1;
    }

    /// <summary>A lid that is still moving turns round where it is.</summary>
    public void Open(bool open)
    {
        if (m_IsOpen == open)
            return;
        var timeLeft = m_IsMoving ? Math.Max(0, m_StartTime + m_OpeningLength - Clock.Time) : 0; // none while only its picture is missing
        (m_IsOpen, m_IsMoving, m_StartTime) = (open, true, Clock.Time - timeLeft);
    }

    public bool IsClosedAndNotMoving() => !m_IsOpen && !m_IsMoving;

    public void DoShine(bool on)
    {
        if (m_ParticuleWriting.Active == on)
            return;
        m_ParticuleWriting.Active = on;
        foreach (var glow in m_ParticuleWriting.GetAllBelow<Visual>())
            glow.Colour = gold;
    }

    void ShowFrame(int frame)
    {
        for (var i = 0; i < m_ASprite.Length; i++)
            m_ASprite[i].Active = i == frame;
    }
}
