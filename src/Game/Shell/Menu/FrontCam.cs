namespace Quillfen.Tallyvale;

/// <summary>Gives the camera beside it the zoom of another one.</summary>
public sealed class FrontCam : Component
{
    public required Camera m_CamToCopy;

    Camera m_MyCam = null!;

    protected override void OnCreated()
    {
        m_MyCam = Get<Camera>()!;
        CopyZoom();
    }

    protected override void OnLateFrame() => CopyZoom();

    void CopyZoom() => m_MyCam.HalfHeight = m_CamToCopy.HalfHeight;
}
