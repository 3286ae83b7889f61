namespace Quillfen.Tallyvale.Utilities;

public static class ListExtensions
{
    /// <summary>Puts the items into a random order; every order is equally likely.</summary>
    public static void Shuffle<T>(this IList<T> list)
    {
        for (var n = list.Count - 1; n > 0; n--)
        {
            var k = Chance.Whole(0, n + 1);
            (list[k], list[n]) = (list[n], list[k]);
        }
    }
}
