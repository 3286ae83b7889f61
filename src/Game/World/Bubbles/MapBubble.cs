using System.Globalization;

namespace Quillfen.Tallyvale;

/// <summary>The bubble over a place of the map: its ribbon grows with the number, and is gone while the child owns nothing.</summary>
public sealed class MapBubble : MarketBubble
{
    /// <summary>Units a second at which it makes way for the counters.</summary>
    const float Pace = 8;

    /// <summary>A counter that only grazes its pointer or its top is not in its way.</summary>
    const float HalfFace = 0.5f;

    /// <summary>How far the longest ribbon sticks out at each side.</summary>
    const float Overhang = 0.22f;

    public Sprite? bubbleZero, bubbleUnit, bubbleTen, bubbleHundred;

    float aside;

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        aside += Math.Clamp(WayPastCounters() - aside, -Pace * Clock.Delta, Pace * Clock.Delta);
        if (aside != 0)
            Owner.Position += aside * Vector3.UnitX;
    }

    public override void SetInt1(int number)
    {
        m_TextNum1?.Text = number.ToString(CultureInfo.InvariantCulture);
        m_TextNum1?.Owner.Active = number > 0;
        bubbleZero?.Enabled = number <= 0;
        bubbleUnit?.Enabled = number is >= 1 and <= 9;
        bubbleTen?.Enabled = number is >= 10 and <= 99;
        bubbleHundred?.Enabled = number >= 100;
    }

    /// <summary>It is never half under a counter, which would take its taps: it stands beside it, until the map carries all of it away.</summary>
    float WayPastCounters()
    {
        var body = Get<Collider>()!.Bounds;
        return BkBasket.Inst is { m_IsOpen: false }
            && BkCounterMgr.Inst?.RightEdgeBetween(body.Centre.Y - HalfFace, body.Centre.Y + HalfFace) is { } edge && body.Max.X > edge
                ? Math.Max(0, edge + Margin + (bubbleHundred is { Enabled: true } ? Overhang : 0) - body.Min.X)
                : 0;
    }
}
