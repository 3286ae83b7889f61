using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Closes the gate, as the escape key does.</summary>
public sealed class BT_CloseAgeGateNum : Touchable
{
    public AgeGatePopUpNum? m_AgeGate;

    protected override void OnCreated() => m_AgeGate ??= Owner.GetAbove<AgeGatePopUpNum>();

    public override void ManualUpdate()
    {
        if (World.Input.WasPressed(Key.Escape) && World.Modals.Top == null)
            OnTouchUp();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        m_AgeGate!.Reset();
        ProfileContextManager.Instance?.m_AnalyticsMgr.FailCurrentLevel();
    }
}

/// <summary>The area around the gate: a tap there closes it.</summary>
public sealed class AgeGateLocker : Touchable
{
    public AgeGatePopUp? m_AgeGate;

    protected override void OnCreated() => m_AgeGate ??= Owner.GetAbove<AgeGatePopUp>();

    public override void ManualUpdate() => Get<Collider>()!.Enabled = m_AgeGate!.IsOpened;

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        m_AgeGate!.Reset();
    }
}
