namespace Quillfen.Tallyvale;

/// <summary>The chest at the foot of a column: it takes the items of the result's digit, and that digit is written on its lid.</summary>
public sealed class BkTrayChest(BkBasket basket, int column, int line) : BkTray(basket, column, line)
{
    public enum State { NotReady, Opened, Full, LetterWritten }

    public State m_State;

    /// <summary>The digit of the result in this column.</summary>
    public int m_GoalValue;

    public float m_ScaleChest => Basket.GetLevel().m_TrayMgr.ChestScale;

    protected override SceneObject Face => trayObject;

    protected override Vector2 RoomSize => new(0.68f * ExternSide);

    BkSlotBox Lid => trayObject.Get<BkSlotBox>()!;

    /// <summary>Nothing goes in or out any more.</summary>
    public bool IsSettled => m_State is State.Full or State.LetterWritten;

    public void SetGoalValue(int digit) => m_GoalValue = digit;
    public int GetGoalValue() => m_GoalValue;
    public bool CanPutItemInside() => m_State == State.Opened;
    public bool IsLetterWritten() => m_State == State.LetterWritten;
    public void SetLetterWritten() => m_State = State.LetterWritten;
    public void HideChest() => trayObject.Active = false;

    public void OpenChest(bool open)
    {
        m_State = open ? State.Opened : m_State == State.Full || ComputeIsFull() ? State.Full : State.NotReady;
        Lid.Open(open);
    }

    /// <summary>It holds exactly its digit, and nothing else is left in the column.</summary>
    public bool ComputeIsFull()
    {
        var trays = Basket.GetLevel().m_TrayMgr;
        return itemManager.CountNbItem() == m_GoalValue
            && trays.CountNbInColumnAndHand(columnPower) == m_GoalValue
            && trays.CountNbNegativInColumn(columnPower) == 0;
    }

    public override void DoShine(bool on) => Lid.DoShine(on);

    public override void SetZFromPos(ref Vector3 place) => place.Z = place.Y * 0.01f - 1;

    public override void SetVisuMode(BkBasket.VisuMode mode) => itemManager.ShowLItem(mode == BkBasket.VisuMode.ShowElt);

    protected override void FitTrayQuad() => trayObject.LocalScale = new(m_ScaleChest, m_ScaleChest, 1);
}
