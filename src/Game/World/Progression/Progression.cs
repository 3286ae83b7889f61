namespace Quillfen.Tallyvale;

/// <summary>How far a profile has come, so that two copies of it can be compared.</summary>
public sealed class Progression : IComparable<Progression>
{
    public int diamondsCollected, totalDiamonds;

    /// <summary>The most coins ever owned, with the worth of all purchases.</summary>
    public float maxCashAndPurchases;

    /// <summary>In seconds.</summary>
    public float timeSpentInGame;

    public float Percentage => (float)diamondsCollected / totalDiamonds;

    /// <summary>Above 0 when this one is further. Sums that rounding alone sets apart count as equal.</summary>
    public int CompareTo(Progression? other)
    {
        if (other == null)
            return 1;
        if (diamondsCollected != other.diamondsCollected)
            return diamondsCollected.CompareTo(other.diamondsCollected);
        if (!AreClose(maxCashAndPurchases, other.maxCashAndPurchases))
            return maxCashAndPurchases.CompareTo(other.maxCashAndPurchases);
        return AreClose(timeSpentInGame, other.timeSpentInGame) ? 0 : timeSpentInGame.CompareTo(other.timeSpentInGame);
    }

    static bool AreClose(float a, float b) =>
        Math.Abs(a - b) < Math.Max(0.000001f * Math.Max(Math.Abs(a), Math.Abs(b)), 8 * float.Epsilon);
}
