using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Opens this game's page in the store, where it can be rated.</summary>
public sealed class BT_RateApp : Touchable
{
    public override void OnTouchUp()
    {
        base.OnTouchUp();
        ProfileContextManager.Instance?.rateApp?.OpenRateDialog();
    }
}

/// <summary>Opens another game's page in the store. A game that this system's store lacks takes its panel away.</summary>
[HookOrder(-1)] // before the carousel counts its panels
public sealed class BT_BuyApp : Touchable
{
    public required AppConfig m_AppConf;

    /// <summary>To be passed first.</summary>
    public AgeGatePopUp? m_AgaGate;

    bool m_HasBeenDraged;
    Vector3 m_StartPos, m_CurrenPos;

    static RateApp? Store => ProfileContextManager.Instance?.rateApp;

    protected override void OnStarted()
    {
        if (Store?.CanBuyApp(m_AppConf) == false)
            Owner.Parent!.Active = false;
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        (m_HasBeenDraged, m_StartPos) = (false, Swipe.Pointer(this));
    }

    public override void OnDrag()
    {
        base.OnDrag();
        m_CurrenPos = Swipe.Pointer(this);
        m_HasBeenDraged |= Swipe.IsBetween(m_StartPos, m_CurrenPos);
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (m_HasBeenDraged)
            return;
        if (m_AgaGate == null)
            Buy();
        else
            m_AgaGate.Open(Buy, "BuyApp" + m_AppConf.m_AppName);
    }

    public void Buy() => Store?.OpenBuyAppDialog(m_AppConf);
}
