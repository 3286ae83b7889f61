/*
 * Shows the miner in whatever state others give him. Setting State only stores it: OnFrame notices
 * that it differs from stateOld and calls Show, which switches the pictures, the collider, the
 * gauge and the particles. While he digs, OnFrame also keeps the particles going and repeats the
 * sound.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

public enum GoldMinerState { None, Idle, Digging, LookingDown }

/// <summary>Comes when the gold of a level is gathered, digs through its door, and waves the child down.</summary>
public sealed class GoldMiner : Component
{
    public required SpriteAnimation idle, digging, lookingDown;
    public required ParticleSystem diggingParticles;

    GoldMinerState stateOld = GoldMinerState.Idle;
    /// <summary>
    /// Minus infinity lets the first blow sound at once, whatever the clock says.
    /// </summary>
    double lastDiggingSoundTime = double.NegativeInfinity;

    public GoldMinerState State { get; set; }
    public required AutoGauge AutoGauge { get; init; }
    public required SceneObject BubbleContainer { get; init; }

    /// <summary>
    /// Without a ScTreasure he is not heard; a missing basket counts as closed.
    /// </summary>
    static bool IsHeard => ScTreasure.Inst?.m_CurrentStage is GoldStage && BkBasket.Inst is not { m_IsOpen: true };

    protected override void OnCreated() => Show();

    protected override void OnFrame()
    {
        if (State != stateOld)
            Show();
        if (State != GoldMinerState.Digging)
            return;
        if (!diggingParticles.IsPlaying) // also after the stage was hidden
            diggingParticles.Play();
        // The time is noted only when a blow is really heard, so a child who comes back after a
        // second or more hears him at once.
        if (Clock.Time - lastDiggingSoundTime < 1 || !IsHeard)
            return;
        lastDiggingSoundTime = Clock.Time;
        SoundMgr.PlaySoundOnCam(Sounds.MineDig, 0.4f);
    }

    public void SetActiveGauge(bool active) => AutoGauge.Owner.Active = active;
    public void SetGaugePercentage(float share) => AutoGauge.SetPercent(share);
    public void SetGaugeTime(float seconds) => AutoGauge.SetTimer(seconds);

    void Show()
    {
        stateOld = State;
        // He can be tapped in every state but None, in which no picture shows either.
        Get<Collider>()!.Enabled = State != GoldMinerState.None;
        idle.Owner.Active = State == GoldMinerState.Idle;
        digging.Owner.Active = State == GoldMinerState.Digging;
        lookingDown.Owner.Active = State == GoldMinerState.LookingDown;
        SetActiveGauge(State == GoldMinerState.Digging);
        // Stopped at every change; if he digs now, OnFrame starts them again.
        diggingParticles.Stop();
        // Asked only at the change itself: if nobody hears it then, the sound is not made up for
        // later.
        if (State == GoldMinerState.LookingDown && IsHeard)
            SoundMgr.PlaySoundOnCam(Sounds.MineDigEnd);
    }
}
