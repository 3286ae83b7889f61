namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Pins an object to a place in a camera's picture.</summary>
[HookOrder(12)]
public sealed class GUIAnchor : Component
{
    /// <summary>From (0, 0) at the lower left to (1, 1) at the upper right; z is the distance from the camera.</summary>
    public Vector3 m_ViewportPosition;

    /// <summary>Without one, the camera of the object named <see cref="m_CamName"/>, else the main camera.</summary>
    public Camera? m_Cam;

    public string m_CamName = "";

    protected override void OnFrame() => RefreshPos();

    /// <summary>Puts the object where it belongs at once.</summary>
    public void RefreshPos()
    {
        if (m_Cam is not { IsAlive: true })
            m_Cam = (m_CamName == "" ? null : World.Scenes.FindObject(m_CamName)?.Get<Camera>()) ?? Camera.Main;
        var (x, y, depth) = (m_ViewportPosition.X, m_ViewportPosition.Y, m_ViewportPosition.Z);
        Owner.Position = m_Cam.ViewportToWorld(new(x, y)) + new Vector3(0, 0, depth);
    }
}

/// <summary>Keeps an anchored object where another one is seen, at its own depth.</summary>
[HookOrder(11)]
public sealed class GUIAnchorForceFollowTransform : Component
{
    public SceneObject? m_ToFollow;
    public GUIAnchor? m_Anchor;

    protected override void OnStarted() => m_Anchor = Get<GUIAnchor>();

    protected override void OnFrame()
    {
        if (m_ToFollow is not { IsAlive: true } || m_Anchor == null)
            return;
        var seen = (m_Anchor.m_Cam ?? Camera.Main).WorldToViewport(m_ToFollow.Position);
        m_Anchor.m_ViewportPosition = new(seen, m_Anchor.m_ViewportPosition.Z);
    }
}
