namespace Quillfen.Engine;

/// <summary>The one source of chance, so that a seeded game always runs the same way.</summary>
public static class Chance
{
    static Random random = new();

    public static void Seed(int seed) => random = new(seed);

    /// <summary>A whole number from <paramref name="low"/> up to, but not including, <paramref name="high"/>.</summary>
    public static int Whole(int low, int high) => high <= low ? low : random.Next(low, high);

    public static float Between(float low, float high) => low + (high - low) * random.NextSingle();
}
