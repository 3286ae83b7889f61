namespace Zumlo.Family;

/// <summary>Draws from lists with the game's one source of chance.</summary>
public static class ListExtensions
{
    public static T GetRandomElement<T>(this IList<T> list) => list[Chance.Whole(0, list.Count)];

    public static void Shuffle<T>(this IList<T> list)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var drawn = Chance.Whole(0, last + 1);
            (list[drawn], list[last]) = (list[last], list[drawn]);
        }
    }
}
