using static Quillfen.Tallyvale.FishGeneratorFisherman.FisherState;

namespace Quillfen.Tallyvale;

// What is seen of a fisherman: his outfit, his poses, the bar of his luck and the hand that says "tap him".
public partial class FishGeneratorFisherman
{
    const int Outfits = 7;

    /// <summary>The hand comes so many seconds after his luck was as good as full.</summary>
    const float HintDelay = 5, HintLuck = 0.99f;

    static readonly Colour noBiteYet = new(0.7f, 0.7f, 0.7f);

    public required FishFXFil m_FishFXFil;
    public required Sprite m_FingerUP, m_FingerDown;
    public Animator? m_Animator;

    SceneObject? m_GOChapeaux, m_GOCasquette, m_GOPaille, m_GOBob, m_GOVeston;
    bool m_DoFinger;
    double m_StartFinger;

    public override void ManualStart()
    {
        base.ManualStart();
        MAutoGauge?.IsFisher = true;
        SelectChapeau(Chance.Whole(0, Outfits));
        m_Animator = m_GOOpened?.GetBelow<Animator>(includeInactive: true);
        SetFingerState(0);
    }

    public override void EnterStage()
    {
        if (IsOpened)
            ForceVisualFisherState(m_FisherState);
    }

    /// <summary>No hat, cap, straw hat, bob; from 4 on the same again with a jacket.</summary>
    public void SelectChapeau(int outfit)
    {
        m_GOChapeaux ??= Owner.Child("Opened/nubo1/chapeaux");
        (m_GOCasquette ??= m_GOChapeaux.Child("casquette")).Active = outfit % 4 == 1;
        (m_GOPaille ??= m_GOChapeaux.Child("chapeaupaille")).Active = outfit % 4 == 2;
        (m_GOBob ??= m_GOChapeaux.Child("bob")).Active = outfit % 4 == 3;
        (m_GOVeston ??= m_GOChapeaux.Child("veston")).Active = outfit > 3;
    }

    public void ChangeFisherAnimatorState()
    {
        var trigger = (m_FisherStatePrec, m_FisherState) switch
        {
            (_, Waiting or GoToSleep) => "GoIdle",
            (_, Sleeping) => "Sleep",
            (Waiting, ICanGetIt) => "camord",
            (ICanGetIt, GotIt) => "attrape",
            _ => null,
        };
        if (trigger != null && ScTreasure.Inst?.m_CurrentStage is FishStage)
            m_Animator?.SetTrigger(trigger);
        m_FishFXFil.BlockBouchonPosition(m_FisherState != GotIt);
        m_FisherStatePrec = m_FisherState;
    }

    /// <summary>Takes up the pose of a state that began while nobody looked.</summary>
    public void ForceVisualFisherState(FisherState state)
    {
        if (state != GotIt)
            m_Animator?.Play(state switch { ICanGetIt => "camord", Sleeping => "dort", _ => "idle" });
    }

    /// <summary>0 hides the hand, 1 lifts it, 2 presses it down.</summary>
    public void SetFingerState(int state) => (m_FingerUP.Enabled, m_FingerDown.Enabled) = (state == 1, state == 2);

    void ShowLuck()
    {
        if (MAutoGauge == null)
            return;
        MAutoGauge.Owner.Active = IsOpened && m_FisherState is Waiting or ICanGetIt;
        MAutoGauge.SetPercent(m_PercentGotIt / m_PercentThresholdGotIt);
        MAutoGauge.SetJaugeColor(m_PercentGotIt >= m_PercentThresholdGotIt ? Colour.White : noBiteYet);
    }

    void ShowHint()
    {
        if (!IsOpened || m_FisherState != ICanGetIt)
            m_DoFinger = false;
        else if (!m_DoFinger && m_PercentGotIt >= HintLuck)
            (m_DoFinger, m_StartFinger) = (true, Clock.Time);
        var seconds = Clock.Time - m_StartFinger;
        SetFingerState(m_DoFinger && seconds > HintDelay ? 1 + (int)(2 * seconds) % 2 : 0);
    }
}
