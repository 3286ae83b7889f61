using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The board of one sum: its grid, the machines between its columns, and the hand. It is built anew at each opening.</summary>
public sealed class BkLevel
{
    public static BkLevel? Inst;

    /// <summary>There from the first <see cref="Create"/> on.</summary>
    public BkTrayMgr m_TrayMgr = null!;
    public BkTransfo2Mgr m_TransfoMgr = null!;

    public readonly BkHand m_Hand;

    /// <summary>The corners of the board on the panel.</summary>
    public Vector3 m_PosMin, m_PosMax;

    readonly BkBasket basket;

    public BkLevel(BkBasket basket)
    {
        this.basket = basket;
        m_Hand = new(basket);
        Inst = this;
    }

    public bool Exists => m_TrayMgr != null;

    public float GetCollumnWidth() => (m_PosMax.X - m_PosMin.X) / m_TrayMgr.m_NbColumn;

    public void Clear()
    {
        m_Hand.Clear();
        foreach (var folder in basket.Created.Children)
            folder.ClearAllChild();
    }

    public void Create(int nbColumn, int nbLine)
    {
        m_TrayMgr = new(basket, nbColumn, nbLine);
        m_TransfoMgr = new(basket, m_TrayMgr);
        m_TransfoMgr.CreateTransfo(nbColumn - 1);
        Fit();
    }

    /// <summary>Spreads the board over the panel, leaving room for the sign at its left and the counters at its right.</summary>
    public void Fit()
    {
        var size = basket.GetSize();
        var (x, y) = (size.X * (m_TrayMgr.m_NbColumn == 1 ? 0.25f : 0.42f), size.Y / 2);
        (m_PosMin, m_PosMax) = (new(Math.Max(-0.6f * x, basket.FreeLeft), -y, -4), new(Math.Min(x, basket.FreeRight), y, 0));
        m_TrayMgr.Fit(m_PosMin, m_PosMax);
        m_TransfoMgr.Fit();
    }

    /// <summary>Lays out a number: digit by digit, or all of it as units.</summary>
    public void AddItemInLine(int line, int number, bool splitInColumns, bool asDice)
    {
        if (!splitInColumns)
            AddItemInTray(0, line, number, asDice);
        else
            for (var column = 0; column < m_TrayMgr.m_NbColumn; column++)
                AddItemInTray(column, line, BkMathFunc.GetDigit(number, column), asDice);
    }

    /// <summary>Lays out so many items in each column, also ten and more.</summary>
    public void AddItemInLine(int line, int[] counts, bool asDice)
    {
        for (var column = 0; column < counts.Length; column++)
            AddItemInTray(column, line, counts[column], asDice);
    }

    public void AddItemInTray(int column, int line, int signedCount, bool asDice) => m_TrayMgr.GetTray(column, line)?.CreateItem(signedCount, asDice);

    public void SetGoalValue(int goal)
    {
        for (var column = 0; column < m_TrayMgr.m_NbColumn; column++)
            m_TrayMgr.GetChest(column).SetGoalValue(BkMathFunc.GetDigit(goal, column));
    }

    /// <summary>
    /// An operand's share of a column: the items that were laid out there, or its digit.
    /// The counter is not asked, because more may have been gathered since.
    /// </summary>
    public int GetOriginalNumber(int column, int line, bool perColumn) => perColumn
        ? m_TrayMgr[column, line].OriginalCount
        : BkMathFunc.GetDigit((int)ValueUpTo(m_TrayMgr.m_NbColumn - 1, i => m_TrayMgr[i, line].OriginalCount), column);

    /// <summary>For an addition how many the column carries; for a subtraction 1 while it must borrow, else 0.</summary>
    public int GetGoalTransfo(int column, bool isAddition) => isAddition
        ? (int)(ValueUpTo(column, m_TrayMgr.CountOriginalNbInColumn) / 10 / BkMathFunc.GetValueOfColumn(column))
        : ValueUpTo(column, m_TrayMgr.CountNbInColumn) < 0 ? 1 : 0;

    public void Update()
    {
        m_Hand.Update();
        m_TransfoMgr.Update();
    }

    public void FixedUpdate() => m_TrayMgr.Update();

    static long ValueUpTo(int column, Func<int, int> countIn) => Enumerable.Range(0, column + 1).Sum(i => (long)countIn(i) * BkMathFunc.GetValueOfColumn(i));
}
