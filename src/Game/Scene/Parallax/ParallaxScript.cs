namespace Quillfen.Tallyvale.Core.Parallax;

/// <summary>One piece of a landscape: finds its place anew as the camera moves.</summary>
public sealed class ParallaxScript : Component
{
    /// <summary>Where it stood while the camera was at <see cref="m_OriCamPos"/>.</summary>
    public Vector3 m_OriPos;

    public Vector3 m_OriCamPos;

    /// <summary>Comes again on the right when the child has left it far behind on the left.</summary>
    public bool m_RelocateSpriteOnRight;

    /// <summary>Above 0: it stands again and again, so far apart, and is always seen at the place nearest to the view.</summary>
    public float period;

    /// <summary>What of it still shows beside its place; 0: the width of its picture.</summary>
    public float m_EltHalfWidth;

    /// <summary>Takes its depth from the ground that it stands on.</summary>
    public bool m_ComputeZFromY;

    ParallaxMgr? m_ParallaxMgr;

    public void Init() => m_ParallaxMgr = ParallaxMgr.FindParallaxMgr(Owner);

    public ParallaxMgr? GetParallaxMgr()
    {
        if (m_ParallaxMgr == null)
            Init();
        if (m_ParallaxMgr == null)
            Log.Error($"ParallaxMgr null in gameObject = {Owner.Name}");
        return m_ParallaxMgr;
    }

    protected override void OnStarted()
    {
        Init();
        if (m_RelocateSpriteOnRight && m_EltHalfWidth == 0)
            m_EltHalfWidth = Get<Sprite>()?.Bounds.Width ?? 0;
    }

    protected override void OnFrame()
    {
        if (ScTreasure.Inst is { m_GameIsStarted: true })
            RecomputePosition();
    }

    public void RecomputePosition()
    {
        if (GetParallaxMgr() is not { } manager)
            return;
        var place = manager.ComputePosFromCam(m_OriPos, m_OriCamPos);
        if (period > 0)
            place.X -= period * MathF.Round((place.X - Camera.Main.Owner.Position.X) / period);
        Owner.Position = place;
        if (m_RelocateSpriteOnRight)
            manager.RelocateEltOutOfFOV_Conditional(this);
    }

    public float GetSpritePosRight() => Owner.Position.X + m_EltHalfWidth;
    public float GetSpritePosLeft() => Owner.Position.X - m_EltHalfWidth;
    public float GetSpriteSize() => m_EltHalfWidth;

    public void ComputeZFromY()
    {
        if (m_ComputeZFromY && GetParallaxMgr() is { } manager)
            m_OriPos.Z = manager.ComputeZFromY(m_OriPos.Y);
    }
}
