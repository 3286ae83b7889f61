using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

/// <summary>The grid of the board: the units at the right, the operands from the top, and a last line of chests.</summary>
public sealed partial class BkTrayMgr
{
    /// <summary>Columns narrower than this cannot spare their corners for the machines.</summary>
    const float RoomyColumn = 4.4f;

    /// <summary>The height of the line in which machines and carries stand above the operands.</summary>
    const float CarryLine = 1.25f;

    public readonly int m_NbColumn, m_NbLine;
    public Vector3 m_PosMin, m_PosMax;

    /// <summary>Line by line, each from the units on.</summary>
    public readonly List<BkTray> m_LTray;

    public VisuMode m_VisuMode;

    readonly BkBasket basket;
    readonly Template m_SeparationModel = BoardTemplates.Find(BoardTemplates.Separation);
    readonly SceneObject marks = new("Marks");

    public BkTrayMgr(BkBasket basket, int nbColumn, int nbLine)
    {
        (this.basket, m_NbColumn, m_NbLine) = (basket, nbColumn, nbLine);
        m_LTray = new(nbColumn * nbLine);
        m_LChestMustBeOpen = new bool[nbColumn];
        m_LTimeOfOpening = new double[nbColumn];
        ModelBank.m_CreatedLevelDir!.Add(marks);
        for (var line = 0; line < nbLine; line++)
            for (var column = 0; column < nbColumn; column++)
            {
                var isChest = line == nbLine - 1;
                var tray = isChest ? new BkTrayChest(basket, column, line) : new BkTray(basket, column, line);
                tray.SetItemModel(BoardTemplates.Find(isChest ? BoardTemplates.Chest : BoardTemplates.Tray));
                m_LTray.Add(tray);
            }
    }

    public static int ColumnBase10(int power) => BkMathFunc.GetValueOfColumn(power);

    public float GetWidth() => m_PosMax.X - m_PosMin.X;
    public float GetHeight() => m_PosMax.Y - m_PosMin.Y;

    /// <summary>1 as long as a column is wide enough for a whole chest.</summary>
    public float ChestScale => Math.Min(1, GetWidth() / m_NbColumn / (GetHeight() / 3));

    /// <summary>How far machines reach into the trays at each side.</summary>
    public float MachineOverhang => m_NbColumn > 1 && !HasCarryLine ? 0.4f : 0;

    bool HasCarryLine => m_NbColumn > 1 && (m_VisuMode == VisuMode.ShowCard || GetWidth() / m_NbColumn < RoomyColumn);

    public BkTray this[int column, int line] => m_LTray[line * m_NbColumn + column];

    /// <summary>None outside the grid.</summary>
    public BkTray? GetTray(int column, int line) => column < m_NbColumn && line < m_NbLine ? this[column, line] : null;

    public BkTrayChest GetChest(int column) => (BkTrayChest)this[column, m_NbLine - 1];

    /// <summary>Spreads the cells over a rectangle: square chests stand at its foot, and the operands share what they leave.</summary>
    public void Fit(Vector3 min, Vector3 max)
    {
        (m_PosMin, m_PosMax) = (min, max);
        var (width, side) = (GetWidth() / m_NbColumn, ChestScale * GetHeight() / 3);
        var carries = HasCarryLine ? CarryLine : 0;
        var lineHeight = (GetHeight() - side - carries) / (m_NbLine - 1);
        foreach (var tray in m_LTray)
        {
            var (right, top) = (max.X - width * tray.columnPower, max.Y - carries - lineHeight * tray.line);
            if (tray is BkTrayChest)
                tray.Fit(min with { X = right - (width + side) / 2 }, new(right - (width - side) / 2, min.Y + side, max.Z));
            else
                tray.Fit(new(right - width, top - lineHeight, min.Z), new(right, top, max.Z));
        }
        DrawMarks();
    }

    public void Update()
    {
        ControlChestLock();
        foreach (var tray in m_LTray)
            tray.Update();
    }

    public void SetVisuMode(VisuMode mode)
    {
        m_VisuMode = mode;
        Fit(m_PosMin, m_PosMax);
        foreach (var tray in m_LTray)
            tray.SetVisuMode(mode);
        for (var column = 0; column < m_NbColumn; column++)
            OpenChest(column, mode == VisuMode.ShowElt);
    }

    /// <summary>Positive items less negative ones, on all lines.</summary>
    public int CountNbInColumn(int column) => Sum(column, static items => items.CountNbItemSigned());

    /// <summary>The same with what the hand has taken from this column.</summary>
    public int CountNbInColumnAndHand(int column)
    {
        var hand = basket.GetLevel().m_Hand;
        return CountNbInColumn(column) + (hand.m_CurrentColumn == column ? hand.CountItemInHand() : 0);
    }

    public int CountNbNegativInColumn(int column) => Sum(column, static items => items.CountNbNegativeItem());

    public int CountNbPositivInColumn(int column, bool withChest) =>
        Sum(column, static items => items.CountNbPositiveItem()) - (withChest ? 0 : GetChest(column).itemManager.CountNbPositiveItem());

    public float CountValueInColumn(int column) => (float)CountNbInColumn(column) * ColumnBase10(column);

    /// <summary>How many items of the price are still to be covered.</summary>
    public int CountNbNegativ()
    {
        var count = 0;
        foreach (var tray in m_LTray)
            count += tray.itemManager.CountNbNegativeItem();
        return count;
    }

    /// <summary>What the operands gave this column before anything was moved.</summary>
    public int CountOriginalNbInColumn(int column) =>
        Enumerable.Range(0, m_NbLine).Sum(line => basket.GetLevel().GetOriginalNumber(column, line, perColumn: m_VisuMode == VisuMode.ShowElt));

    public SceneObject CreateSeparation(Vector3 place, Vector3 angles, float scale)
    {
        var separation = m_SeparationModel.Copy(marks);
        (separation.LocalPosition, separation.LocalAngles, separation.LocalScale) = (place, angles, new(scale));
        separation.Child(angles == default ? "Dots" : "Bar").Active = true;
        return separation;
    }

    /// <summary>A sign over each column; between items a dotted line, under cards the line of the sum.</summary>
    void DrawMarks()
    {
        marks.ClearAllChild();
        for (var column = 0; column < m_NbColumn; column++)
        {
            var top = this[column, 0];
            marks.Add(BoardTemplates.PlaceSign(column, top.LocalCentre.X, top.GetExternWidth()));
            if (column > 0 && m_VisuMode == VisuMode.ShowElt)
                CreateSeparation(new(top.posExternalMax.X, 0.52f * GetHeight() / 12, -0.05f), default, 0.52f * GetHeight());
        }
        if (m_VisuMode == VisuMode.ShowElt)
            return;
        var above = this[0, m_NbLine - 2];
        var y = float.Lerp(above.posExternalMin.Y, above.posInternalMin.Y, basket.CurrentIsAddition() ? 0.3f : 0);
        CreateSeparation(new((m_PosMin.X + m_PosMax.X) / 2, y, -0.05f), new(0, 0, 90), 0.82f * GetWidth());
    }

    int Sum(int column, Func<ItemManager, int> count)
    {
        var sum = 0;
        for (var line = 0; line < m_NbLine; line++)
            sum += count(this[column, line].itemManager);
        return sum;
    }
}
