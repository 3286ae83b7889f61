namespace Quillfen.Tallyvale;

/// <summary>What one level of the mine holds, what its miner asks for the way down, and how many seconds he digs.</summary>
public sealed record GoldGenerationLevel(int nbGold, int nbRocks, int minerDiggingCost, Model minerDiggingCostModel, int minerDiggingDuration);

/// <summary>Makes each level of the mine richer than the one above, and lets the miners ask for ever different things.</summary>
public sealed class GoldGenerationProgression : Component
{
    public const int MostGold = 25, FewestRocks = 90, MostRocks = 109;

    const int LongestDigging = 18;

    /// <summary>How much of each resource a miner takes for about one coin.</summary>
    readonly OrderedDictionary<Model, int> resourceEquivalence = new()
    {
        [Model.FoodB] = 1,
        [Model.FoodC] = 1,
        [Model.Coin] = 1,
        [Model.Fish] = 5,
        [Model.Bees] = 30,
        [Model.Apple] = 50,
        [Model.FoodA] = 2,
        [Model.Stone] = 30,
    };

    public GoldGenerationLevel GetGenerationInfo(int level)
    {
        // The cosine wanders through the table without a pattern, yet the same way in every game.
        var (model, amount) = resourceEquivalence.GetAt(Math.Abs((int)MathF.Ceiling(MathF.Cos(level) * (resourceEquivalence.Count - 1))));
        return new(Math.Min(level + 3, MostGold), Chance.Whole(FewestRocks, MostRocks + 1), amount * (level % 3 + 1), model, Math.Min(level + 4, LongestDigging));
    }
}
