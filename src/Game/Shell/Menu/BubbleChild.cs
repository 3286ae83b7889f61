using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>A bubble of the menu: it gives way under the finger, and leads to a scene or opens windows when it is let go.</summary>
public sealed class BubbleChild : Component
{
    public required Touchable m_Tch;

    /// <summary>Empty, or not a scene of this build: none.</summary>
    public string m_SceneToLoad = "";

    public SceneObject? m_WinToOpen1, m_WinToOpen2;

    /// <summary>Lies over the bubble while it sleeps.</summary>
    public SceneObject? m_Cache;

    /// <summary>While the first is open, the second is hidden.</summary>
    public SceneObject? m_HideWhenOpen, m_ObjectToHide;

    /// <summary>Only adults get through.</summary>
    public bool UseAgeGate;

    public bool m_IsActive = true;
    public Vector3 m_StartScl;

    readonly ActionManager mActManager = new();

    protected override void OnStarted()
    {
        mActManager.Start();
        m_Tch.m_TouchDown += Press;
        m_Tch.m_TouchUp += Release;
        m_Tch.m_TouchCanceled += () => Owner.LocalScale = m_StartScl;
    }

    protected override void OnFrame()
    {
        mActManager.Update();
        if (m_HideWhenOpen != null && m_ObjectToHide != null)
            m_ObjectToHide.Active = !m_HideWhenOpen.IsActiveInScene;
    }

    public void Init() => m_StartScl = Owner.LocalScale;

    public void Active(bool active)
    {
        m_IsActive = active;
        if (m_Cache != null)
            m_Cache.Active = !active;
    }

    public void Clicked()
    {
        if (!m_IsActive)
            return;
        if (World.Scenes.IsScene(m_SceneToLoad))
            ScLoading.LoadLevel(m_SceneToLoad);
        Open(m_WinToOpen1, isLast: m_WinToOpen2 == null);
        Open(m_WinToOpen2, isLast: true);
    }

    static void Open(SceneObject? window, bool isLast)
    {
        if (window == null)
            return;
        window.Active = true;
        if (isLast)
            ProfileContextManager.Instance?.m_AnalyticsMgr.EnterMenuPage(window.Name, false);
    }

    void Press()
    {
        mActManager.Clear();
        Owner.LocalScale = 0.75f * m_StartScl;
    }

    void Release()
    {
        var (scale, end) = (Owner.LocalScale, m_StartScl);
        var swell = new ActionInterpolateVec(Equations.BounceEaseOut, new(scale.X, scale.Y), new(end.X, end.Y), 0.5f);
        swell.m_UpdateValue = () => Owner.LocalScale = new(swell.m_Result, 1);
        mActManager.Add(swell);
        SoundMgr.PlaySoundOnCam(m_IsActive ? Sounds.ClickOpen : Sounds.ClickNegative);
        if (!UseAgeGate)
            Clicked();
        else if (m_IsActive)
            World.Scenes.Find<AgeGatePopUp>()?.Open(Clicked, "ParentsCorner");
    }
}
