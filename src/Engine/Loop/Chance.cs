namespace Quillfen.Engine;

/// <summary>The one source of chance, so that a seeded game always runs the same way.</summary>
public static class Chance
{
    static Random random = new();

    public static void Seed(int seed) => random = new(seed);

    /// <summary>A whole number from <paramref name="low"/> up to, but not including, <paramref name="high"/>.</summary>
    public static int Whole(int low, int high) => high <= low ? low : random.Next(low, high);

    public static float Between(float low, float high) => low + (high - low) * random.NextSingle();

    /// <summary>Puts the items into a random order; every order is equally likely.</summary>
    public static void Shuffle<T>(IList<T> list)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var drawn = Whole(0, last + 1);
            (list[drawn], list[last]) = (list[last], list[drawn]);
        }
    }
}
