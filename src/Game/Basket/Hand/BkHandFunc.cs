using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale;

/// <summary>Patterns in which a child sees how many things there are without counting them. Each gives the offset of one place.</summary>
public static class BkHandFunc
{
    /// <summary>The faces of a die up to nine; more stand on a ring that turns round the first.</summary>
    public static Vector2 PosInDice(int place, int count, float radius) => count switch
    {
        < 2 => default,
        2 => new(Side(place) * radius),
        4 => new Vector2(Side(place / 2), Side(place % 2)) * radius,
        6 => new Vector2(Side(place / 3), place % 3 - 1) * radius,
        8 => place < 2 ? new(0, Side(place) * radius) : PosInDice(place - 2, 6, radius),
        _ when place == 0 => default,
        < 10 => PosInDice(place - 1, count - 1, radius),
        _ => MathUtil.Rotate(OnRing(place - 1, count - 1, radius), -MathF.PI * (float)(Clock.Time % 2)),
    };

    /// <summary>Nine places clockwise from the top, and the tenth in the middle.</summary>
    public static Vector2 PosInWheel(int place, int count, float radius) => place > 8 ? default : OnRing(-place, 9, radius);

    /// <summary>The seeds of a sunflower, each a little farther back than the one before.</summary>
    public static Vector3 PosInFibonacciCluster(int place, float diameter) => place <= 0
        ? default
        : new(OnCircle(MathF.Tau * 0.618f * place, 0.5f * diameter * (MathF.Sqrt(place) / 10 + 1)), 0.1f * diameter * place);

    /// <summary>Groups of groups: six as two threes, nine as three threes.</summary>
    public static Vector3 PosInFractal(int place, int count, float radius)
    {
        var offset = Nested(place, count, radius);
        return new(offset, -2.1f - offset.Length() / radius);
    }

    static Vector2 Nested(int place, int count, float radius)
    {
        switch (count)
        {
            case 2:
                return new(Side(place) * radius, 0);
            case 3 or 5 or 7:
                return OnRing(place, count, radius);
            case 4:
                return Nested(place / 2, 2, radius) + MathUtil.ComputePerpendicular(Nested(place % 2, 2, radius));
            case 6:
                return Nested(place / 3, 2, radius) + OnCircle((place < 3 ? MathF.PI : 0) + place % 3 * MathF.Tau / 3, 0.33f * radius);
            case 8:
                var corner = Nested(place / 2, 4, radius);
                return corner + MathUtil.Rotate(Nested(place % 2, 2, radius / 3), MathF.Atan2(corner.Y, corner.X));
            case 9:
                return Nested(place / 3, 3, radius) + Nested(place % 3, 3, radius / 3);
            case 10:
                return MathUtil.Rotate(Nested(place % 5, 5, place / 5 * radius / 3 + radius), MathF.PI * (float)(Clock.Time % 2));
            default:
                return default;
        }
    }

    /// <summary>-1 for the first of a pair, 1 for the second.</summary>
    static int Side(int place) => 2 * place - 1;

    /// <summary>Anticlockwise from the top.</summary>
    static Vector2 OnRing(int place, int count, float radius) => OnCircle(MathF.Tau * place / count + MathF.PI / 2, radius);

    static Vector2 OnCircle(float angle, float radius) => new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
}
