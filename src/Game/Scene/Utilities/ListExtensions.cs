namespace Quillfen.Tallyvale.Utilities;

public static class ListExtensions
{
    public static void Shuffle<T>(this IList<T> list) => Chance.Shuffle(list);
}
