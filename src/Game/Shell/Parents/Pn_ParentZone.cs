using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Root of the parents' window: it knows the tabs.</summary>
public sealed class Pn_ParentZone : Component
{
    public static Pn_ParentZone? Instance;

    public required List<BT_OngletParentCorner> m_lBT;

    protected override void OnStarted()
    {
        Instance = this;
        Owner.LocalScale = Owner.LocalScale with { X = 1, Y = 1 };
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    public void CloseTabs()
    {
        foreach (var tab in m_lBT)
            tab.UnClic();
    }
}

/// <summary>A tab of the parents' window: it opens its page and closes the others.</summary>
public sealed class BT_OngletParentCorner : Touchable
{
    public required SceneObject m_Page;

    Animator? m_Animator;

    protected override void OnStarted() => m_Animator = Get<Animator>();

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        Clic();
    }

    public void Clic()
    {
        Pn_ParentZone.Instance!.CloseTabs();
        Show(true);
        BT_CloseObject.Instance!.BuyMode = m_Page is { Name: ParentsZone.GamesPage, IsActiveInScene: true };
        ProfileContextManager.Instance?.m_AnalyticsMgr.EnterMenuPage("ParentZone" + m_Page.Name, false);
    }

    public void UnClic() => Show(false);

    // Also while the window is hidden: the tab must look like its page when it comes back.
    void Show(bool open)
    {
        m_Page.Active = open;
        m_Animator?.SetBool("Active", open);
        m_Animator?.SetBool("Clic", open);
    }
}

/// <summary>Closes the parents' window, as the escape key does. From among the other games it first leads back to the first tab.</summary>
public sealed class BT_CloseObject : Touchable
{
    public static BT_CloseObject? Instance;

    public required SceneObject m_ToClose;

    /// <summary>The page of the other games is open.</summary>
    public bool BuyMode;

    protected override void OnStarted() => Instance = this;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Instance == this)
            Instance = null;
    }

    public override void ManualUpdate()
    {
        if (World.Input.WasPressed(Key.Escape) && m_ToClose.IsActiveInScene && World.Modals.Top == null)
            Close();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        Close();
    }

    public static void ClicTab1()
    {
        foreach (var tab in Pn_ParentZone.Instance!.m_lBT)
            if (tab.Owner.Name == ParentsZone.FirstTab)
                tab.Clic();
    }

    void Close()
    {
        SoundMgr.PlaySoundOnCam(Sounds.ClickOpen);
        if (BuyMode)
        {
            ReturnTo(ParentsZone.Name);
            return;
        }
        m_ToClose.Active = false;
        if (m_ToClose.Name == ParentsZone.Name)
            ReturnTo("ScIntroPuzzle");
    }

    static void ReturnTo(string page)
    {
        ClicTab1();
        ProfileContextManager.Instance?.m_AnalyticsMgr.EnterMenuPage(page, false);
    }
}
