using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

/// <summary>The order in which a board asks for its answers, and the spoken help with one column.</summary>
public static partial class BkBasketFunc
{
    /// <summary>Column by column from the units on: the machines that the column needs, then its chest.</summary>
    public static List<BkTrayBase> ComputeOrderOfAnswer(BkBasket basket)
    {
        var (level, order) = (basket.GetLevel(), new List<BkTrayBase>());
        for (var column = 0; column < basket.GetNbCollumn(); column++)
        {
            var machines = basket.GetGuideMode() != GuideMode.FullyGuided ? 1
                : basket.CurrentIsAddition() ? Math.Min(1, level.GetGoalTransfo(column, isAddition: true))
                : CountBorrows(level, column);
            for (var above = machines - 1; above >= 0; above--)
                if (level.m_TransfoMgr.GetTransfoSup(column + above) is { } machine)
                    order.Add(machine);
            order.Add(level.m_TrayMgr.GetChest(column));
        }
        return order;
    }

    /// <summary>How many machines are still to be answered before the next chest.</summary>
    public static int CountTransfo(List<BkTrayBase> order, int index) => order.Skip(index).TakeWhile(static slot => slot is BkTransfo2).Count();

    /// <summary>A zero has nothing to lend, so a borrow climbs over all zeros to its left. Those need no borrow of their own afterwards.</summary>
    static int CountBorrows(BkLevel level, int column)
    {
        if (column > 0 && IsZero(column) && MustBorrow(column - 1))
            return 0;
        var count = 0;
        while (column + count < level.m_TrayMgr.m_NbColumn && MustBorrow(column + count) && (count == 0 || IsZero(column + count)))
            count++;
        return count;

        bool IsZero(int place) => level.GetOriginalNumber(place, 0, perColumn: false) == 0;
        bool MustBorrow(int place) => level.GetGoalTransfo(place, isAddition: false) > 0;
    }
}
