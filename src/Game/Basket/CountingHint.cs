namespace Quillfen.Tallyvale;

/// <summary>Tells the hint of the first count which way to show: over the loose items of the column whose turn it is, into its machine or its chest.</summary>
static class CountingHint
{
    public static void Update(BkBasket basket)
    {
        if (TutoManager.Instance?.m_TutoClicListPosition_Counting is not { } hint || hint.GetUnderstood())
            return;
        hint.CleanTarget();
        var awaitsItems = basket is { IsAsking: true, IsTracing: false, m_LastOperationWasAddition: true, m_VisuMode: BkBasket.VisuMode.ShowElt };
        if (awaitsItems && !basket.World.Input.Primary.Held)
            PointOut(basket.GetLevel(), hint);
        else if (hint.isLaunched)
            hint.LeaveHand();
    }

    static void PointOut(BkLevel level, TutoClicListPosition hint)
    {
        var trays = level.m_TrayMgr;
        for (var column = 0; column < trays.m_NbColumn; column++)
        {
            var (machine, chest) = (level.m_TransfoMgr.GetTransfoSup(column), trays.GetChest(column));
            var goal = machine is { m_IsOn: true } ? machine.m_GO : chest.CanPutItemInside() ? chest.trayObject : null;
            if (goal == null)
                continue;
            for (var line = 0; line < trays.m_NbLine - 1; line++)
                foreach (var item in trays[column, line].itemManager.items)
                    if (item.m_Value > 0 && hint.m_TargetToClic.Count < 10)
                        hint.SetTarget(item.Owner);
            hint.SetTarget(goal);
            return;
        }
    }
}
