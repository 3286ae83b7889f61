namespace Quillfen.Tallyvale;

// Where prices stand that can be paid: none covers another, a counter or a present. One in sight keeps its place where it can.
public sealed partial class MarketBubbleManager
{
    /// <summary>Between two prices that float one above the other.</summary>
    const float Gap = 2.5f * MarketBubble.Margin;

    /// <summary>When all are at home: the places of the others decide where a price can be read.</summary>
    protected override void OnLateFrame()
    {
        foreach (var price in shown) // first: what only waits makes way
            if (price.staysInSight && !price.m_BubbleIsOutOfScreen)
                MoveIntoSight(price);
        foreach (var price in shown)
        {
            var waits = price.staysInSight && price.m_BubbleIsOutOfScreen && IsNearest(price);
            price.ShowWaiting(waits);
            if (waits)
                MoveIntoSight(price);
        }
    }

    /// <summary>Of all whose homes lie beyond one edge only the nearest waits there: the way to it leads to the others.</summary>
    bool IsNearest(MarketBubble price)
    {
        foreach (var other in shown)
            if (other.staysInSight && other.beyond * price.beyond > 0 && Math.Abs(other.beyond) < Math.Abs(price.beyond))
                return false;
        return true;
    }

    /// <summary>Moves it sideways, and then up past whatever it would cover.</summary>
    void MoveIntoSight(MarketBubble price)
    {
        var shift = WayIntoSight(price);
        if (shift == 0)
            return;
        price.Owner.Position += shift * Vector3.UnitX;
        while (FindCovered(price) is { } other)
        {
            price.Owner.Position += (other.Max.Y + Gap - price.Body.Min.Y) * Vector3.UnitY;
            price.Owner.Position += WayIntoSight(price) * Vector3.UnitX; // there may be a counter up there
        }
    }

    Box? FindCovered(MarketBubble price)
    {
        var room = Room(price);
        foreach (var other in shown)
            if (other != price && (price.m_BubbleIsOutOfScreen || !other.m_BubbleIsOutOfScreen) && other.Body is var place && place.Touches(room))
                return place;
        if (HouseProgressionManager.Inst is { } village)
            foreach (var house in village.houses)
                if (house.Mole.HoldsPresent && house.Mole.Get<Collider>()!.Bounds is var place && place.Touches(room))
                    return place;
        return null;
    }

    /// <summary>How far it must move sideways to be whole and to cover no counter.</summary>
    static float WayIntoSight(MarketBubble price)
    {
        var (room, view) = (Room(price), Camera.Main.View);
        var left = BkCounterMgr.Inst?.RightEdgeBetween(room.Min.Y, room.Max.Y) ?? view.Min.X;
        return Math.Max(0, left - room.Min.X) - Math.Max(0, room.Max.X - view.Max.X);
    }

    static Box Room(MarketBubble price)
    {
        var (body, margin) = (price.Body, new Vector2(MarketBubble.Margin));
        return new(body.Min - margin, body.Max + margin);
    }
}
