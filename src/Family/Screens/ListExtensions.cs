namespace Zumlo.Family;

/// <summary>Draws from lists with the game's one source of chance.</summary>
public static class ListExtensions
{
    public static T GetRandomElement<T>(this IList<T> list) => list[Chance.Whole(0, list.Count)];

    public static void Shuffle<T>(this IList<T> list) => Chance.Shuffle(list);
}
