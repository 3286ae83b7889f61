using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale;

// What the hand tells while it holds something: how much that is, and where a borrow is waiting for it.
public sealed partial class BkHand
{
    /// <summary>Resources have icons for this many columns.</summary>
    const int ColumnsWithIcon = 3;

    const float FrameScale = 0.8f, DigitSize = 0.75f, DigitsThatFit = 2.2f;

    static readonly Vector3 m_PosTxtInBubble = new(-1.7f, 0.5f, -3.1f);

    /// <summary>How far the bubble reaches to the left of the hand and above it.</summary>
    static readonly Vector2 bubbleReach = new(2.7f, 1.4f);

    /// <summary>Stays in the middle of the held items, as far as the screen allows, and carries the bubble.</summary>
    public SceneObject? m_GO;

    public MarketBubble? m_BubbleInHand;

    /// <summary>For how many items the bubble was made.</summary>
    int m_ValueInBubble;

    public SceneObject CreateHandObject() => BoardTemplates.Find(BoardTemplates.Hand).Copy(ModelBank.m_CreatedLevelDir);

    public void SetHandOnOff(bool visible) => m_GO?.Active = visible;

    public void MoveBubble()
    {
        if (m_ValueInBubble != m_LItem.Count)
            RenewBubble();
        if (m_LItem.Count == 0)
            return;
        var sum = Vector3.Zero;
        foreach (var item in m_LItem)
            sum += item.GetPos();
        var (middle, view) = (sum / m_LItem.Count, Camera.Main.View);
        m_GO!.Position = new(Math.Max(middle.X, view.Min.X + bubbleReach.X), Math.Min(middle.Y, view.Max.Y - bubbleReach.Y), middle.Z);
    }

    public void UpdateShowArrowSubtract()
    {
        var arrow = basket.m_ArrowToCarrySubstract;
        var machine = m_LItem.Count > 0 && !basket.CurrentIsAddition() ? Machines.GetTransfoInf(m_CurrentColumn) : null;
        if (arrow.Active = machine is { m_IsOn: true })
            arrow.LocalPosition = arrow.LocalPosition with { X = machine!.GetLocalPos().X };
    }

    void RenewBubble()
    {
        m_ValueInBubble = m_LItem.Count;
        m_BubbleInHand?.Owner.DestroyNow();
        m_BubbleInHand = null;
        if (m_GO is not { IsAlive: true })
            m_GO = CreateHandObject();
        SetHandOnOff(m_LItem.Count > 0);
        if (m_LItem.Count == 0)
            return;

        var bubble = m_BubbleInHand = CreateBubble(MarketBubbleManager.Inst!, basket.GetCurrentModel());
        bubble.m_BubbleAlwaysOnScreen = false;
        bubble.m_TextBull!.Get<Sprite>()!.Picture = "screens/basket/basket-value-bubble";
        bubble.m_TextBull.LocalScale = new(FrameScale);
        bubble.Owner.SetHittable(false);
        bubble.Owner.SetParent(m_GO, Keep.Nothing);
        bubble.Owner.LocalPosition = m_PosTxtInBubble;
    }

    /// <summary>Ten items show the one that they make.</summary>
    MarketBubble CreateBubble(MarketBubbleManager bubbles, ModelBase model)
    {
        if (m_LItem.Count == 10 && m_CurrentColumn + 1 < ColumnsWithIcon)
            return bubbles.CreateBubbleIcon(model.m_ModelName, m_CurrentColumn + 1, null);
        var bubble = bubbles.CreateBubbleInt(m_LItem.Count * BkMathFunc.GetValueOfColumn(m_CurrentColumn), model.GetColor(), null);
        var number = bubble.m_TextNum1!;
        number.Text = number.Text.TrimEnd();
        NumberText.Resize(number, DigitSize * Math.Min(1, DigitsThatFit / number.Text.Length));
        return bubble;
    }
}
