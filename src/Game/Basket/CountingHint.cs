namespace Quillfen.Tallyvale;

/// <summary>
/// Tells the hand which way to show to a child who waits: from the items whose turn it is into a machine or onto the price, in every sum,
/// and until the first count is done also into the chests. On a machine of a sum with digits it writes the "1".
/// </summary>
static class CountingHint
{
    public static void Update(BkBasket basket)
    {
        if (TutoManager.Instance is not { m_TutoClicListPosition_Counting: { } counting, m_TutoClicListPosition_Exchange: { } exchange })
            return;
        counting.CleanTarget();
        exchange.CleanTarget();
        if (basket is { IsAsking: true, IsTracing: false } && !basket.World.Input.Primary.Held)
        {
            if (basket.m_VisuMode == BkBasket.VisuMode.ShowCard)
                PointOutOne(basket.CurrentSlot, exchange);
            else if (basket.CurrentIsAddition())
                PointOutCount(basket.GetLevel(), counting, exchange);
            else
                PointOutPayment(basket.GetLevel(), exchange);
        }
        LeaveIfDone(counting);
        LeaveIfDone(exchange);
    }

    static void PointOutOne(BkTrayBase? awaited, TutoClicListPosition exchange)
    {
        if (awaited is not BkTransfo2 machine)
            return;
        exchange.SetTarget(machine.m_GO.Child("Top"));
        exchange.SetTarget(machine.m_GO.Child("Foot"));
    }

    static void PointOutCount(BkLevel level, TutoClicListPosition counting, TutoClicListPosition exchange)
    {
        for (var column = 0; column < level.m_TrayMgr.m_NbColumn; column++)
            if (level.m_TransfoMgr.GetTransfoSup(column) is { m_IsOn: true } machine)
            {
                Lead(exchange, level, column, machine.m_GO, most: 10);
                return;
            }
            else if (level.m_TrayMgr.GetChest(column) is var chest && chest.CanPutItemInside())
            {
                Lead(counting, level, column, chest.trayObject, most: 10);
                return;
            }
    }

    /// <summary>A zero has nothing to lend: the way begins in the first column that has.</summary>
    static void PointOutPayment(BkLevel level, TutoClicListPosition exchange)
    {
        var isShort = false;
        for (var column = 0; column < level.m_TrayMgr.m_NbColumn; column++)
        {
            if (isShort && level.m_TrayMgr.CountNbPositivInColumn(column, withChest: false) > 0)
            {
                Lead(exchange, level, column, level.m_TransfoMgr.GetTransfoInf(column)!.m_GO, most: 1);
                return;
            }
            isShort |= level.m_TransfoMgr.GetTransfoSup(column) is { m_IsOn: true };
        }
        for (var column = 0; column < level.m_TrayMgr.m_NbColumn; column++)
            if (level.m_TrayMgr[column, 1].itemManager.items.Find(static item => item.m_Value < 0) is { } price)
            {
                Lead(exchange, level, column, price.Owner, most: 1);
                return;
            }
    }

    static void Lead(TutoClicListPosition hint, BkLevel level, int column, SceneObject goal, int most)
    {
        for (var line = 0; line < level.m_TrayMgr.m_NbLine - 1; line++)
            foreach (var item in level.m_TrayMgr[column, line].itemManager.items)
                if (item.m_Value > 0 && hint.m_TargetToClic.Count < most)
                    hint.SetTarget(item.Owner);
        hint.SetTarget(goal);
    }

    static void LeaveIfDone(TutoClicListPosition hint)
    {
        if (hint.isLaunched && hint.m_TargetToClic.Count == 0)
            hint.LeaveHand();
    }
}
