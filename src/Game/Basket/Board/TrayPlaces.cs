namespace Quillfen.Tallyvale;

/// <summary>
/// Where the items of one cell come to rest: each on a place of its own in a grid, so that none hides another and a child can count them.
/// The grid holds the faces of a die, has rows of five from ten items on, and grows finer as the cell fills.
/// In a narrow cell the rows stand upright, which leaves the items larger.
/// </summary>
public sealed class TrayPlaces(List<ItemBase> items)
{
    const int DieSide = 3, Row = 5, MostInRowsOfFive = 20;

    /// <summary>Places are at most this much further apart one way than the other.</summary>
    const float MostStretch = 1.3f;

    /// <summary>A room is narrow if it is more than so many times as high as it is wide.</summary>
    const float NarrowShape = 1.25f;

    /// <summary>The number of each item's place, counted row by row from the upper left.</summary>
    readonly Dictionary<ItemBase, int> seats = [];

    Box room;
    float widestPitch;
    (int Columns, int Rows) grid = (DieSide, DieSide);

    /// <summary>From one place to the next, sideways and upwards.</summary>
    public Vector2 Pitch { get; private set; }

    public Vector2 this[ItemBase item] => PlaceAt(seats[item]);

    bool HasUprightRows => room.Height > NarrowShape * room.Width && items.Count <= MostInRowsOfFive;

    /// <summary>Gives the grid its room. However large that is, places are no further apart than the pitch.</summary>
    public void Fit(Box newRoom, float pitch)
    {
        (room, widestPitch) = (newRoom, pitch);
        Pitch = PitchOf(grid);
        Tidy();
    }

    /// <summary>Follows what has been taken out or put in: whatever has no place gets the free one nearest to where it lies.</summary>
    public void Tidy()
    {
        FitGrid();
        foreach (var item in items)
            if (!seats.ContainsKey(item))
                Seat(item, item.GetLocalPos().AsVector2());
    }

    /// <summary>Gives each of some items of the cell the free place nearest to its wish.</summary>
    public void Lay(IReadOnlyList<ItemBase> some, Func<int, Vector2> wish)
    {
        foreach (var item in some)
            seats.Remove(item);
        FitGrid();
        for (var i = 0; i < some.Count; i++)
            Seat(some[i], wish(i));
        Tidy();
    }

    /// <summary>All items as the face of a die, or in rows if there are too many for one.</summary>
    public void LayInOrder() => Lay(items, i =>
        items.Count < 10 ? room.Centre + BkHandFunc.PosInDice(i, items.Count, 1) * Pitch : HasUprightRows ? PlaceInFives(i) : PlaceAt(i));

    /// <summary>A ten as the first two rows of five; the others move on behind it.</summary>
    public void LayTen(IReadOnlyList<ItemBase> ten) => Lay([.. ten, .. items.Except(ten)], PlaceInFives);

    void FitGrid()
    {
        foreach (var (item, _) in seats)
            if (!items.Contains(item))
                seats.Remove(item);
        if (GridFor(items.Count) is var fitting && fitting != grid)
            ChangeGrid(fitting);
    }

    void ChangeGrid((int Columns, int Rows) next)
    {
        var before = seats.Select(seat => (Item: seat.Key, Place: PlaceAt(seat.Value))).ToList();
        seats.Clear();
        (grid, Pitch) = (next, PitchOf(next));
        foreach (var (item, place) in before)
            Seat(item, place);
    }

    (int Columns, int Rows) GridFor(int count)
    {
        if (count < 10)
            return (room.Width >= Row * PitchOf((DieSide, DieSide)).Y ? Row : DieSide, DieSide);
        if (HasUprightRows)
            return (RowsFor(Row), Row);
        var columns = Row;
        while (count > MostInRowsOfFive && room.Width / (columns + 1) >= room.Height / RowsFor(columns))
            columns++;
        return (columns, RowsFor(columns));

        int RowsFor(int width) => Math.Max(DieSide, (count + width - 1) / width);
    }

    Vector2 PitchOf((int Columns, int Rows) size)
    {
        var pitch = Vector2.Min(room.Size / new Vector2(size.Columns, size.Rows), new(widestPitch));
        return Vector2.Min(pitch, MostStretch * new Vector2(pitch.Y, pitch.X));
    }

    Vector2 PlaceAt(int seat) =>
        room.Centre + Pitch * new Vector2(seat % grid.Columns - (grid.Columns - 1) / 2f, (grid.Rows - 1) / 2f - seat / grid.Columns);

    Vector2 PlaceInFives(int index)
    {
        var (line, place) = Math.DivRem(index, Row);
        return PlaceAt(HasUprightRows ? place * grid.Columns + line : line * grid.Columns + place);
    }

    void Seat(ItemBase item, Vector2 wish) =>
        seats[item] = Enumerable.Range(0, grid.Columns * grid.Rows).Except(seats.Values).MinBy(seat => Vector2.DistanceSquared(PlaceAt(seat), wish));
}
