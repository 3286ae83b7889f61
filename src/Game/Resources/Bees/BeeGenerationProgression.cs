namespace Quillfen.Tallyvale;

/// <summary>How long the bees rest once the child owns so much of a resource.</summary>
public sealed record BeeGenerationLevel(int itemThreshold, float coolDownDuration = 20);

/// <summary>A table for bees that come more often as the child gets richer. The game has none: its swarms rest for a time that chance chooses.</summary>
public sealed class BeeGenerationProgression : Component
{
    public Dictionary<Model, List<BeeGenerationLevel>> progressionMap = [];

    public BeeGenerationLevel GetGenerationLevel(Model resource, int level) =>
        throw new NotImplementedException($"No rule chooses among the rows of {nameof(progressionMap)}: {nameof(BeeSwarmManager)} times the swarms.");
}
