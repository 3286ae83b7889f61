using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.FishGeneratorFisherman.FisherState;

namespace Quillfen.Tallyvale;

/// <summary>Waits while his luck wanders up and down, and calls when a fish bites. A tap then lands it; afterwards he may doze off.</summary>
public sealed partial class FishGeneratorFisherman : GeneratorBase
{
    public enum FisherState { Waiting, ICanGetIt, GotIt, GoToSleep, Sleeping, None }

    /// <summary>His luck after a catch, and that at which a fish bites.</summary>
    const float m_PercentGotIt_Start = 0.5f, m_PercentThresholdGotIt = 0.89f;

    const float LuckPerStep = 0.05f, StepsPerSecond = 2.5f;

    /// <summary>Of one logic step: no fish waits on the hook just because the child was long away.</summary>
    const int MostSteps = 20;

    const float SecondsOfJoy = 2, SecondsToDozeOff = 2, SecondsAsleep = 20;

    static readonly Vector3 fishPlace = new(1.5f, -2, -0.1f);

    // All fishermen share one voice.
    static readonly SoundThrottle m_LastSoundFisherSleep = new(5), m_LastSoundFisherICanGetIt = new(2.5f);

    public FisherState m_FisherState;

    /// <summary>Anything but None: the state has changed, and the animation has yet to follow.</summary>
    public FisherState m_FisherStatePrec = None;

    public double m_StartStateTime;
    public float m_PercentGotIt = m_PercentGotIt_Start;

    /// <summary>Logic time in this state that his luck has not yet used.</summary>
    TimeSpan m_UpdatePercentTimeSpan;

    bool IsOpened => m_Logic.m_State == State.Opened;

    public override void StartStateOpened()
    {
        base.StartStateOpened();
        SetFisherState(Waiting);
        ChangeFisherAnimatorState();
    }

    public void SetFisherState(FisherState state)
    {
        (m_StartStateTime, m_UpdatePercentTimeSpan) = (Clock.Time, TimeSpan.Zero);
        (m_FisherStatePrec, m_FisherState) = (m_FisherState, state);
    }

    // Without the base: he is never built, and keeps no items.
    public override void LogicUpdate(TimeSpan elapsed)
    {
        FinishPaymentOutOfSight();
        m_UpdatePercentTimeSpan += elapsed;
        if (!IsOpened)
            return;
        var seconds = m_UpdatePercentTimeSpan.TotalSeconds;
        switch (m_FisherState)
        {
            case ICanGetIt when m_GOOpened?.Get<Touchable>() is { IsHold: true }: // a slow finger finds the fish that it came down for
                break;
            case Waiting or ICanGetIt:
                Fish(steps: Math.Floor(Math.Max(0, seconds) * StepsPerSecond));
                break;
            case GotIt when seconds > SecondsOfJoy:
                m_PercentGotIt = m_PercentGotIt_Start;
                SetFisherState(Chance.Whole(0, 2) == 0 ? Waiting : GoToSleep);
                break;
            case GoToSleep when seconds > SecondsToDozeOff:
                SetFisherState(Sleeping);
                break;
            case Sleeping when seconds > SecondsAsleep:
                SetFisherState(Waiting);
                break;
            case None:
                SetFisherState(Waiting);
                m_FisherStatePrec = Sleeping;
                break;
        }
    }

    void Fish(double steps)
    {
        m_UpdatePercentTimeSpan -= TimeSpan.FromSeconds(steps / StepsPerSecond);
        for (var i = 0; i < Math.Min(steps, MostSteps); i++)
            UpdatePercentGotItOnce();
        var state = m_PercentGotIt >= m_PercentThresholdGotIt ? ICanGetIt : Waiting;
        if (state != m_FisherState)
            SetFisherState(state);
    }

    public void UpdatePercentGotItOnce() => m_PercentGotIt = Math.Clamp(m_PercentGotIt + (Chance.Whole(0, 10) < 6 ? LuckPerStep : -LuckPerStep), 0, 1);

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        if (m_FisherStatePrec != None)
            ChangeFisherAnimatorState();
        m_FisherStatePrec = None;
        if (BkBasket.Inst is not { m_IsOpen: true })
        {
            if (m_FisherState == Sleeping)
                m_LastSoundFisherSleep.Play(Sounds.FishSleep, 0.4f);
            else if (m_FisherState == ICanGetIt)
                m_LastSoundFisherICanGetIt.Play(Sounds.FishCaMord, 0.4f);
        }
        ShowLuck();
        ShowHint();
    }

    public override void Child_OnTouchUp(string name)
    {
        if (m_FisherState == ICanGetIt)
            LandFish();
        base.Child_OnTouchUp(name);
    }

    void LandFish()
    {
        SetFisherState(GotIt);
        var fish = ModelBank.GetModel(Model.Fish).CreateItem(Owner, fishPlace, 0, ItemBase.ModelType.Positiv);
        fish.ActivatePhysic(false);
        fish.Owner.SetHittable(false);
        (fish.Owner.Active, fish.m_AlreadyClicked) = (false, true);
        // It is gathered from this moment on, so a save before it leaps loses nothing.
        var counter = BkCounterMgr.Of(Model.Fish);
        counter.AddNbUnknown(1, 0);
        BkBasket.Inst!.MActionManager.Add(InTurn(Pause(0.2f), Do(() => fish.Owner.Active = true), new ActionGoToCounter(fish, counter, applyCount: false, 1)));
    }
}
