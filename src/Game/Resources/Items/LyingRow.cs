namespace Quillfen.Tallyvale;

/// <summary>A child counts what it sees: things that lie on one line roll apart until none hides another.</summary>
public sealed class LyingRow
{
    /// <summary>From one to the next where there is room.</summary>
    public const float Pitch = 0.75f;

    /// <summary>The units a second at which they roll.</summary>
    const float Pace = 3;

    /// <summary>Each lies so much before the one to its left: something of it is seen however close they are.</summary>
    const float Lead = 0.01f;

    /// <summary>What is higher above the ground still flies over the others.</summary>
    const float LyingHeight = 0.1f;

    readonly List<ItemBase> row = [];

    /// <summary>Goes on for one frame. Neither what lies nor what flies leaves the room between left and right.</summary>
    public void Spread<T>(List<T> things, Vector3 ground, float left, float right) where T : ItemBase
    {
        row.Clear();
        foreach (var thing in things)
        {
            if (!thing.CanBeCollected())
                continue;
            var place = thing.Owner.Position;
            if (place.X < left || place.X > right)
                thing.Owner.Position = place with { X = Math.Clamp(place.X, left, right) };
            if (place.Y < ground.Y + LyingHeight)
                row.Add(thing);
        }
        row.Sort(static (one, other) => one.Owner.Position.X.CompareTo(other.Owner.Position.X));

        var pitch = Math.Min(Pitch, (right - left) / row.Count);
        var free = left;
        for (var i = 0; i < row.Count; i++)
            free = Roll(i, Math.Max(free, row[i].Owner.Position.X)) + pitch;
        free = right;
        for (var i = row.Count - 1; i >= 0; i--)
            free = Roll(i, Math.Min(free, row[i].Owner.Position.X)) - pitch;

        float Roll(int i, float goal)
        {
            var (thing, step) = (row[i].Owner, Pace * Clock.Delta);
            var place = thing.Position;
            var next = new Vector3(Math.Clamp(goal, place.X - step, place.X + step), place.Y, ground.Z - i * Lead);
            // PERF: hundreds may lie about, and what has not moved costs nothing.
            if (Vector3.Distance(place, next) > 0.001f)
                thing.Position = next;
            return goal;
        }
    }
}
