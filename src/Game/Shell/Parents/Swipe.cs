using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Utilities.TouchableManager;

namespace Quillfen.Tallyvale;

/// <summary>Follows one press, and moves the carousel by one panel as soon as it has become a swipe.</summary>
sealed class Swipe(TouchableManager touchableManager)
{
    /// <summary>As a share of the view.</summary>
    const float Threshold = 0.005f;

    /// <summary>This press has moved the carousel.</summary>
    public bool m_NextDone;

    bool m_UpdateDrag;
    Vector3 m_startDragPos, m_currenDragPos;

    /// <summary>From (0, 0) at the lower left of the view to (1, 1).</summary>
    public static Vector3 Pointer(Touchable held) => new(Camera.Main.ScreenToViewport(held.GetMyTouchPosition().AsVector2()), 0);

    public static bool IsBetween(Vector3 from, Vector3 to) => Vector3.Distance(from, to) > Threshold;

    public void Begin(Touchable held) => (m_UpdateDrag, m_NextDone, m_startDragPos) = (true, false, Pointer(held));

    public void Follow(Touchable held, AddPannel carousel)
    {
        m_UpdateDrag &= touchableManager.CurrentState is not (TouchState.ClickUp or TouchState.None);
        if (!m_UpdateDrag || touchableManager.CurrentState != TouchState.Drag)
            return;
        m_currenDragPos = Pointer(held);
        if (!IsBetween(m_startDragPos, m_currenDragPos))
            return;
        (m_UpdateDrag, m_NextDone) = (false, true);
        carousel.Step(m_currenDragPos.Y >= m_startDragPos.Y ? 1 : -1);
    }
}

/// <summary>An arrow of the carousel. It takes swipes, too.</summary>
public sealed class BT_AddNextPrec(TouchableManager touchableManager) : Touchable
{
    public required AddPannel m_Ctrl;

    /// <summary>Where a tap leads: above 0 to the next panel, else to the one before.</summary>
    public int m_Sens;

    public bool m_AllowClick = true;

    readonly Swipe swipe = new(touchableManager);

    public override void ManualUpdate() => swipe.Follow(this, m_Ctrl);

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        swipe.Begin(this);
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (m_AllowClick && !swipe.m_NextDone)
            Next();
    }

    public void Next() => m_Ctrl.Step(m_Sens);
}

/// <summary>Lets swipes that begin on something else move the carousel.</summary>
public sealed class AddPanel_Drag(TouchableManager touchableManager) : Component
{
    public required AddPannel m_Ctrl;
    public required Touchable m_Tch;

    /// <inheritdoc cref="BT_AddNextPrec.m_Sens"/>
    public int m_Sens;

    readonly Swipe swipe = new(touchableManager);

    protected override void OnStarted() => m_Tch.OnTouchDownEvent += swipe.Begin;

    protected override void OnFrame() => swipe.Follow(m_Tch, m_Ctrl);

    public void Next() => m_Ctrl.Step(m_Sens);
}
