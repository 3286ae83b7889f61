using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Keeps what is meant for parents from the children: this gate opens for a finger that holds it for three seconds.</summary>
public class AgeGatePopUp : Component
{
    public delegate void PassThroughAction();

    protected const float m_InputDuration = 3;

    /// <summary>The gate that started last.</summary>
    public static AgeGatePopUp? Instance;

    /// <summary>What waits behind the gate.</summary>
    public event PassThroughAction? m_Action;

    /// <summary>When the finger came down; 0: not yet.</summary>
    public double m_StartInputTime;

    /// <summary>The area to hold.</summary>
    public Touchable? m_Tch;

    protected bool m_IsOpened;

    bool? isShown;

    public bool IsOpened => m_IsOpened;

    protected override void OnStarted() => Instance = this;

    protected override void OnFrame()
    {
        if (isShown != m_IsOpened)
            Show(m_IsOpened);
        if (m_StartInputTime <= 0 || Clock.Time <= m_StartInputTime + m_InputDuration)
            return;
        InvokeAction();
        Reset();
    }

    protected override void OnDestroyed()
    {
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Asks for an adult before it runs the action. What waited until now is forgotten.</summary>
    public virtual void Open(PassThroughAction action, string callingButton)
    {
        m_Action = action;
        m_IsOpened = true;
        m_Tch!.m_TouchUp = m_Tch.m_TouchCanceled = Reset;
        m_Tch.m_TouchDown = () =>
        {
            if (m_StartInputTime == 0)
                m_StartInputTime = Clock.Time;
        };
    }

    /// <summary>Closes the gate and forgets what waited behind it.</summary>
    public virtual void Reset()
    {
        m_IsOpened = false;
        m_StartInputTime = 0;
        ClearAction();
    }

    public void InvokeAction() => m_Action?.Invoke();

    public void ClearAction() => m_Action = null;

    void Show(bool shown)
    {
        isShown = shown;
        Owner.SetDrawn(shown);
        if (Get<Collider>() is { } area)
            area.Enabled = shown;
    }
}
