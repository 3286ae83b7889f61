using Quillfen.Tallyvale.Core.Gauge;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

public enum HouseGeneratorState { None, Teasing, WaitingForBuilding, Building, WaitingForOpening }

/// <summary>What stands in the place of a house before the house does: below "States" it has an object for each state.</summary>
public sealed class HouseGenerator : Component
{
    HouseGeneratorState? stateOld;

    public HouseGeneratorState State { get; set; }
    public required AutoGauge AutoGauge { get; init; }

    /// <summary>The house in its wrapping paper.</summary>
    public Touchable Gift => Owner.Child("States/WaitingForOpening").Get<Touchable>()!;

    public SceneObject Scaffold => Owner.Child("States/Building");
    public SceneObject DealCostPosition => Site.Child("DealCostPosition");
    public SceneObject BubbleContainer => Site.Child("BubbleContainer");

    SceneObject Site => Owner.Child("States/WaitingForBuilding");

    protected override void OnFrame()
    {
        if (State == stateOld)
            return;
        foreach (var look in Owner.Child("States").Children)
            look.Active = look.Name == State.ToString();
        stateOld = State;
    }

    /// <summary>The builders at the site jump for joy, or doze.</summary>
    public void Cheer(bool happy) => (Site.Child("Happy").Active, Site.Child("Idle").Active) = (happy, !happy);
}
