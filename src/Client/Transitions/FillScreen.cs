namespace Quillfen.Transitions.NuboWall;

/// <summary>Stretches a square of one unit over all that a camera shows. Nothing in the game uses this class.</summary>
public sealed class FillScreen : Component
{
    public Camera? m_Cam;
    public bool m_UseMainCam = true, m_FillAtRuntime, m_KeepRatio;

    /// <summary>The picture whose shape is kept; without one, that of this object.</summary>
    public Sprite? m_Mat;
    public float m_Factor = 1;

    protected override void OnCreated() => Fill();

    protected override void OnLateFrame()
    {
        if (m_FillAtRuntime)
            Fill();
    }

    public void Fill()
    {
        if (m_UseMainCam || m_Cam == null)
            m_Cam = Camera.Main;
        if (m_KeepRatio)
            FillScreenKeepRatio_LL(m_Cam);
        else
            FillScreen_LL(m_Cam);
    }

    void FillScreen_LL(Camera camera) => Stretch(Owner.Parent is { Scale: { X: not 0 } above } ? camera.View.Size / above.AsVector2() : camera.View.Size);

    void FillScreenKeepRatio_LL(Camera camera)
    {
        m_Mat ??= Get<Sprite>();
        if (m_Mat is not { LocalBounds: { Height: > 0 } picture })
            return;
        var narrowness = Math.Min(World.Screen.Shape, 1);
        Stretch(new Vector2(picture.Width / picture.Height, 1) * 2 * camera.HalfHeight * narrowness * narrowness);
    }

    void Stretch(Vector2 size) => Owner.LocalScale = new(size * m_Factor, Owner.LocalScale.Z);
}
