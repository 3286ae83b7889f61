using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

// Which chest may open, and where the hand may put down what it holds.
public sealed partial class BkTrayMgr
{
    /// <summary>By column: whether its chest is allowed to open, and since when.</summary>
    public readonly bool[] m_LChestMustBeOpen;
    public readonly double[] m_LTimeOfOpening;

    /// <summary>Seconds for which a chest must have been allowed before it opens.</summary>
    public float m_DelayOpening = 0.5f;

    bool m_FirstFrame = true;

    public void SetDelayOpening(float seconds) => m_DelayOpening = seconds;

    public void OpenChest(int column, bool open) => GetChest(column).OpenChest(open);

    public bool IsAChestStillOpen() => m_LTray.Exists(static tray => tray is BkTrayChest chest && chest.CanPutItemInside());

    /// <summary>With guidance the chests open one after another from the units on; without, all at once.</summary>
    public void ControlChestLock()
    {
        if (m_VisuMode == VisuMode.ShowCard || basket.GetGuideMode() == GuideMode.FullyGuided)
        {
            var isReady = true;
            for (var column = 0; column < m_NbColumn; column++)
            {
                isReady = isReady && IsReady(column);
                Allow(column, isReady);
                MoveLid(column);
            }
        }
        else if (m_FirstFrame)
        {
            m_FirstFrame = false;
            Array.Fill(m_LChestMustBeOpen, true);
            for (var column = 0; column < m_NbColumn; column++)
                OpenChest(column, true);
        }
    }

    /// <summary>Nothing to carry, to borrow or to cover is left in the column.</summary>
    bool IsReady(int column)
    {
        var machines = basket.GetLevel().m_TransfoMgr;
        return CountNbInColumnAndHand(column) <= 9
            && CountNbNegativInColumn(column) == 0
            && machines.GetTransfoSup(column) is not { m_IsOn: true }
            && machines.GetTransfoInf(column) is not { m_IsOn: true };
    }

    // All chests are open when the board comes in. One that is ready stays so, and does not slam shut only to open again.
    void Allow(int column, bool isReady)
    {
        if (!isReady)
            m_LChestMustBeOpen[column] = false;
        else if (!m_LChestMustBeOpen[column] && !GetChest(column).IsSettled)
            (m_LChestMustBeOpen[column], m_LTimeOfOpening[column]) = (true, Clock.Time);
    }

    void MoveLid(int column)
    {
        var chest = GetChest(column);
        if (!m_LChestMustBeOpen[column])
        {
            if (!chest.CanPutItemInside())
                return;
            chest.OpenChest(false);
            SoundMgr.PlaySoundOnCam(Sounds.ChestClose, 0.1f);
        }
        else if (chest.m_State == BkTrayChest.State.NotReady && m_VisuMode == VisuMode.ShowElt && Clock.Time > m_LTimeOfOpening[column] + m_DelayOpening)
        {
            if (CountNbInColumnAndHand(column) <= 0)
            {
                chest.m_State = BkTrayChest.State.Full;
                return;
            }
            chest.OpenChest(true);
            SoundMgr.PlaySoundOnCam(Sounds.ChestOpen, 0.1f);
        }
    }

    /// <summary>The cell at a place of the world; outside all of them, the first of the units.</summary>
    public BkTray FindTray(float x, float y) => FindTray_ReturnNull(x, y) ?? m_LTray[0];

    public BkTray? FindTray_ReturnNull(float x, float y)
    {
        foreach (var tray in m_LTray)
            if (tray.ContainsInGlobalExtern(x, y))
                return tray;
        return null;
    }

    public bool IsInOneChest(float x, float y) => FindTray_ReturnNull(x, y) is BkTrayChest;

    /// <summary>Where items from this cell may go: the cells of its column. A closed chest gives nothing away.</summary>
    public List<BkTray> FindLCompatibleTray(BkTray from) => from is BkTrayChest chest && !chest.CanPutItemInside()
        ? []
        : m_LTray.FindAll(tray => tray.columnPower == from.columnPower && (tray is not BkTrayChest || tray == from || TakesItems(from.columnPower)));

    /// <summary>A chest may open or close while the hand is on its way.</summary>
    public void UpdateLCompatibleTray(List<BkTray> trays)
    {
        if (trays.Count == 0)
            return;
        var (column, hasChest) = (trays[0].columnPower, trays[^1] is BkTrayChest);
        if (TakesItems(column) && !hasChest)
            trays.Add(GetChest(column));
        else if (!TakesItems(column) && hasChest)
            trays.RemoveAt(trays.Count - 1);
    }

    /// <summary>The nearest place at which an item may lie in one of the cells; of two equally near ones the first.</summary>
    public static Vector3 FindNearestCompatiblePos(List<BkTray> trays, Vector3 place)
    {
        var (nearest, least) = (place, float.MaxValue);
        foreach (var tray in trays)
        {
            var inside = tray.FindNearestGlobalInternPos(place);
            var distance = Vector3.Distance(inside, place);
            if (distance < least)
                (nearest, least) = (inside, distance);
        }
        return nearest;
    }

    bool TakesItems(int column) => m_LChestMustBeOpen[column] && !GetChest(column).IsSettled;
}
