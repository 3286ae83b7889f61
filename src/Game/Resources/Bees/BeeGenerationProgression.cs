namespace Quillfen.Tallyvale;

/// <summary>
/// How long the bees rest once the child owns so much of a resource.
/// Nothing in the game uses this file. <see cref="BeeSwarmManager"/> lets chance choose it.
/// </summary>
public sealed record BeeGenerationLevel(int itemThreshold, float coolDownDuration = 20);

/// <summary>A table for bees that come more often as the child gets richer.</summary>
public sealed class BeeGenerationProgression : Component
{
    public Dictionary<Model, List<BeeGenerationLevel>> progressionMap = [];

    public BeeGenerationLevel GetGenerationLevel(Model resource, int level) =>
        throw new NotImplementedException($"No rule chooses among the rows of {nameof(progressionMap)}: {nameof(BeeSwarmManager)} times the swarms.");
}
