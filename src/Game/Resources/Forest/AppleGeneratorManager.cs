namespace Quillfen.Tallyvale;

/// <summary>Owns the apple trees, and offers more of them as the child wins diamonds.</summary>
public sealed class AppleGeneratorManager : GeneratorManager
{
    public const string Table = "AppleGeneratorMgr";

    /// <summary>Every new apple grows this many times faster.</summary>
    public static float m_AppleGrowingDelayAccelerator = 1;

    protected override void OnStarted()
    {
        base.OnStarted();
        // A tree that a saved game does not know, or cannot tell of, is then as in a new one.
        DecodeCSV(Table);
    }

    // The tools stand among the trees, but are not offered in their turn.
    protected override IEnumerable<GeneratorBase> FindGenerators() => Owner.GetAllBelow<AppleTree>(includeInactive: true);

    public override bool TestGeneratorApparition()
    {
        var constellation = ScTreasure.Inst?.GetStage<DiamondStage>()?.constellation;
        var earned = constellation == null ? null : IsEarned(GetCurrentGeneratorToOpen(), constellation.diamonds.Count, constellation.achieved);
        return earned ?? base.TestGeneratorApparition();
    }

    /// <summary>Index of the first closed tree; 0 when there is none.</summary>
    public int GetCurrentGeneratorToOpen() =>
        Math.Max(0, m_LGenerator.FindIndex(static tree => tree.m_Logic.m_State == GeneratorBase.State.Closed));

    /// <summary>What the diamonds say about offering a tree; null: nothing, it waits for the tree before it.</summary>
    /// <param name="tree">Index of the tree.</param>
    /// <param name="size">Diamonds of the constellation that the child works on: each later one has one less.</param>
    /// <param name="achieved">How many of them it has.</param>
    internal static bool? IsEarned(int tree, int size, int achieved) => (tree, size) switch
    {
        (_, > 6) => null,
        (1, _) => achieved > 1,
        (2, _) => achieved > 2,
        (3 or 4, _) => achieved > 3,
        (5, <= 5) or (7, <= 4) or (9, <= 3) or (11, <= 2) => true,
        _ => null,
    };
}
