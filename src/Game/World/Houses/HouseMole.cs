using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale;

public enum HouseMoleState { None, Closed, Open, OpenPresent }

/// <summary>Sells the gifts of a house: comes up with a price, works below its hatch, and holds the present out.</summary>
public sealed class HouseMole : Component
{
    /// <summary>Seconds from coming up to naming the price.</summary>
    const float BubbleDelay = 1.5f;

    /// <summary>Makes a present like the one in its hands.</summary>
    public required Template presentTemplate;

    /// <summary>The present has left its hands.</summary>
    public bool pushPresent;

    HouseMoleState stateOld;
    Animator? animator;
    float elapsed;

    public HouseMoleState State { get; set; }
    public required SceneObject BubbleContainer { get; init; }
    public required AutoGauge AutoGauge { get; init; }
    public required SceneObject DealCostPosition { get; init; }
    public required SceneObject Present { get; init; }

    public bool HoldsPresent => State == HouseMoleState.OpenPresent && Owner.IsActiveInScene;

    bool IsUp => State > HouseMoleState.Closed;

    protected override void OnEnabled()
    {
        animator ??= Owner.GetBelow<Animator>();
        BubbleContainer.Active = IsUp;
        EnterState();
    }

    protected override void OnFrame()
    {
        if (State != stateOld)
            EnterState();
        if (IsUp && !IsBubbleContainerActive() && (elapsed += Clock.Delta) > BubbleDelay)
            ActivateBubbleContainer();
    }

    // Its motion ends here, and whoever waits for the push would wait for ever.
    protected override void OnDisabled() => PushPresent();

    public void PushPresent() => pushPresent = true;

    public bool IsBubbleContainerActive() => BubbleContainer.Active;
    public void ActivateBubbleContainer() => BubbleContainer.Active = true;
    public void DeactivateBubbleContainer() => BubbleContainer.Active = false;

    void EnterState()
    {
        animator!.SetBool("Closed", !IsUp);
        animator.SetBool("Present", State == HouseMoleState.OpenPresent || stateOld == HouseMoleState.OpenPresent && !IsUp);
        (stateOld, elapsed) = (State, 0);
        if (IsUp)
            AutoGauge.Owner.Active = false;
        else
            DeactivateBubbleContainer();
    }
}
