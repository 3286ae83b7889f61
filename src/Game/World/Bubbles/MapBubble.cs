using System.Globalization;

namespace Quillfen.Tallyvale;

/// <summary>The bubble over a place of the map: its ribbon grows with the number, and is gone while the child owns nothing.</summary>
public sealed class MapBubble : MarketBubble
{
    public Sprite? bubbleZero, bubbleUnit, bubbleTen, bubbleHundred;

    public override void SetInt1(int number)
    {
        m_TextNum1?.Text = number.ToString(CultureInfo.InvariantCulture);
        m_TextNum1?.Owner.Active = number > 0;
        bubbleZero?.Enabled = number <= 0;
        bubbleUnit?.Enabled = number is >= 1 and <= 9;
        bubbleTen?.Enabled = number is >= 10 and <= 99;
        bubbleHundred?.Enabled = number >= 100;
    }
}
