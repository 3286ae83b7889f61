using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>
/// How a child moves items: a press gathers what lies near, the items follow the finger as the face of a die,
/// cover the price that they pass over, and are dropped into a tray, a chest or a machine of their column.
/// </summary>
public sealed partial class BkHand(BkBasket basket)
{
    public enum State { None, WaitingAfterClic, MoveOnlyOne, MoveAttract }

    /// <summary>How often in a second held items would cover their way to the finger.</summary>
    const float m_HandSpeed = 15;

    /// <summary>The square of the reach.</summary>
    const float m_CollectionDist = 1;

    /// <summary>In the order in which they were taken. They lie in no tray.</summary>
    public readonly List<ItemBase> m_LItem = [];

    /// <summary>Where they may be put down.</summary>
    public List<BkTray> m_LCompatibleTray = [];

    public Vector3 m_HandPos;
    public int m_CurrentColumn;
    public State m_State;

    readonly ActionManager mActionManager = new();

    BkTrayMgr Trays => basket.GetLevel().m_TrayMgr;
    BkTransfo2Mgr Machines => basket.GetLevel().m_TransfoMgr;

    public int CountItemInHand() => m_LItem.Count;
    public float CountValueInHand() => m_LItem.Sum(static item => item.m_Value);
    public void RemoveDestroyedItems() => m_LItem.RemoveAll(static item => !item.isAlive());

    /// <summary>Forgets the board that is being cleared.</summary>
    public void Clear()
    {
        mActionManager.RemoveAll();
        m_LItem.Clear();
        (m_State, m_LCompatibleTray) = (State.None, []);
    }

    public void Update()
    {
        mActionManager.Update();
        RemoveDestroyedItems();
        var pointer = basket.World.Input.Primary;
        var isFree = basket.m_IsOpen && basket.GetVisuMode() == BkBasket.VisuMode.ShowElt;
        // A press may follow the last hold at once, from another finger: what this one held stays where it is.
        if (m_State == State.MoveAttract && pointer.Pressed)
            Release();
        m_HandPos = Camera.Main.ScreenToWorld(pointer.Position) with { Z = basket.GetPosition().Z - 0.5f };
        if (isFree && pointer.Pressed)
            CreateHand();
        // Also in the frame of the release: on a slow machine the last of the way lies before it.
        if (isFree && m_State == State.MoveAttract)
        {
            CollectNewItem(m_HandPos);
            DoSubtractItem(m_HandPos);
            MoveLItem(m_HandPos);
            Machines.DoTransfoFx(this);
        }
        if (m_State == State.MoveAttract && (!isFree || !pointer.Held))
            Release();
        MoveBubble();
        UpdateShowArrowSubtract();
    }

    /// <summary>A press fixes the column of the whole gesture. On an open machine it takes back what lies in there.</summary>
    public void CreateHand()
    {
        var (start, machine) = (Trays.FindTray(m_HandPos.X, m_HandPos.Y), Machines.FindTransfoInternal(m_HandPos.X, m_HandPos.Y));
        if (machine?.ContainsSomething() == true)
            return; // this finger traces the "1"
        m_State = State.MoveAttract;
        // An empty one must not claim the press: in narrow columns it reaches over items of the column to its left.
        if (machine is { m_IsOn: true, m_LItem.Count: > 0 })
        {
            start = machine.LowTray;
            machine.m_LItem.ForEach(Take);
            machine.m_LItem.Clear();
        }
        m_LCompatibleTray = Trays.FindLCompatibleTray(start);
        m_CurrentColumn = start.columnPower;
        Machines.PrepareTransfoFx(m_CurrentColumn);
    }

    /// <summary>Gathers no more than what makes ten with the items in the machine.</summary>
    public void CollectNewItem(Vector3 finger)
    {
        var limit = basket.m_PrefMgr.m_MaxInHand == BkPrefMgr.MaxInHand.NoLimit
            ? int.MaxValue
            : 10 - (Machines.GetTransfoSup(m_CurrentColumn)?.m_LItem.Count ?? 0);
        foreach (var tray in m_LCompatibleTray)
            while (m_LItem.Count < limit && FindNear(tray, finger) is { m_Value: > 0, m_IsInAnimation: false } item)
            {
                SoundMgr.PlaySoundOnCam(Sounds.HandCollect, 0.1f);
                tray.itemManager.RemoveItem(item);
                Take(item);
                basket.m_ButtonVisuMode.SetVisible(false);
            }
    }

    /// <summary>Covers at most one item of the price in each tray and frame, so that a child sees them go.</summary>
    public void DoSubtractItem(Vector3 finger)
    {
        foreach (var tray in m_LCompatibleTray)
        {
            var hasCovered = false;
            for (var i = 0; i < m_LItem.Count && !hasCovered; i++)
                hasCovered = DoSubtract_OneItemSetToZero(FindNear(tray, m_LItem[i].GetPos()), tray);
            if (!hasCovered)
                DoSubtract_OneItemSetToZero(FindNear(tray, finger), tray);
        }
    }

    /// <summary>An item of the price and one of the hand cancel out, and leave a pale one that is worth nothing.</summary>
    public bool DoSubtract_OneItemSetToZero(ItemBase? price, BkTray tray)
    {
        if (price is not { m_Value: < 0, m_IsInAnimation: false } || m_LItem.Count == 0)
            return false;
        var pale = basket.CreateItem(price.GetLocalPos(), price.m_Column, ItemBase.ModelType.Zero);
        pale.Owner.LocalScale = price.Owner.LocalScale;
        SoundMgr.PlaySoundOnCam(Sounds.SubToZero, 0.1f);
        tray.itemManager.RemoveItem(price);
        price.Destroy();
        PlaceItemInTray(pale, tray);
        m_LItem[0].Destroy();
        m_LItem.RemoveAt(0);
        return true;
    }

    /// <summary>The items follow the finger as far as their column reaches, and wobble over a chest.</summary>
    public void MoveLItem(Vector3 finger)
    {
        Trays.UpdateLCompatibleTray(m_LCompatibleTray);
        var target = Machines.IsInTransfo() ? finger : BkTrayMgr.FindNearestCompatiblePos(m_LCompatibleTray, finger);
        var (isOverChest, radius) = (Trays.IsInOneChest(target.X, target.Y), 0.25f * Trays.GetChest(0).GetInternHeight());
        for (var i = 0; i < m_LItem.Count; i++)
        {
            var (item, goal) = (m_LItem[i], target + new Vector3(BkHandFunc.PosInDice(i, m_LItem.Count, radius), -4.1f));
            item.SetPos(Vector3.Lerp(item.GetPos(), goal, Math.Min(1, m_HandSpeed * Clock.Delta)));
            if (isOverChest)
                item.FX_Shake((float)(Clock.Time % Math.Tau));
        }
    }

    /// <summary>As a share of the size that they have on the board.</summary>
    public void SetLItemScale(float scale)
    {
        foreach (var item in m_LItem)
            basket.ScaleItem(item, scale);
    }

    public void ShowLItem(bool visible)
    {
        foreach (var item in m_LItem)
            item.Owner.Active = visible;
    }

    /// <summary>Empties the hand; whoever asks must give the items a place.</summary>
    public List<ItemBase> LetGo()
    {
        List<ItemBase> items = [.. m_LItem];
        m_LItem.Clear();
        foreach (var item in items)
            item.m_IsInHand = false;
        return items;
    }

    /// <summary>The cell, of those that are allowed, that is nearest to a place.</summary>
    public BkTray FindCurrentTray(Vector3 place)
    {
        var inside = BkTrayMgr.FindNearestCompatiblePos(m_LCompatibleTray, place);
        return Trays.FindTray(inside.X, inside.Y);
    }

    public void PlaceItemInTray(ItemBase item, BkTray tray) => tray.Receive([item], _ => item.GetLocalPos().AsVector2());

    public void ReleaseLItem()
    {
        if (m_LItem.Count > 0)
            CreateReleaseHandAction();
    }

    public void CreateReleaseHandAction()
    {
        if (FindCurrentTray(m_HandPos) is BkTrayChest chest)
        {
            DropInto(chest);
            return;
        }
        SoundMgr.PlaySoundOnCam(Sounds.HandRelease, 0.2f);
        // All are in their trays before any sets off: a tray that fills up moves its places.
        foreach (var move in LetGo().ConvertAll(item => new ActionHandMoveAfterRelease(item, m_HandPos, FindCurrentTray(item.GetPos()))))
            mActionManager.Add(move);
    }

    void DropInto(BkTrayChest chest)
    {
        SoundMgr.PlaySoundOnCam(Sounds.HandReleaseInChest, 0.2f);
        BkTray destination = chest;
        var items = LetGo();
        // The help with carrying: a chest never takes a tenth item, it gives all of them back.
        if (basket.GetGuideMode() == BkBasket.GuideMode.HelpCarry && items.Count + chest.itemManager.CountNbItem() >= 10)
        {
            destination = Trays[chest.columnPower, 1];
            items.InsertRange(0, chest.itemManager.items);
            chest.itemManager.items.Clear();
        }
        foreach (var item in items)
            PlaceItemInTray(item, destination);
        mActionManager.Add(new ActionReorderTray(destination));
    }

    void Release()
    {
        m_State = State.None;
        if (!Machines.ReleaseHand(this))
            ReleaseLItem();
    }

    void Take(ItemBase item)
    {
        item.m_IsInHand = true;
        basket.ScaleItem(item);
        (item as AppleItem)?.SmallTilt(0);
        m_LItem.Add(item);
    }

    // Pale items stay until the whole price is covered, so they must not shield one that has rolled onto them.
    static ItemBase? FindNear(BkTray tray, Vector3 place) => tray.itemManager.FindNearest(place.X, place.Y, m_CollectionDist, withZeros: false);

    // Exchanges in the hand itself, for a lesson without machines.

    /// <summary>Each full ten of the held items becomes one item of this higher column; the others are put down.</summary>
    public void ChangeHandToSup(int column)
    {
        var tens = m_LItem.Count / 10;
        Exchange(given: 10 * tens, got: tens, column);
        m_CurrentColumn++;
    }

    /// <summary>Breaks one held item into ten of this lower column, or all of them if the hand has no limit.</summary>
    public void ChangeHandToInf(int column)
    {
        if (m_LItem.Count == 0)
            return;
        var broken = basket.m_PrefMgr.m_MaxInHand == BkPrefMgr.MaxInHand.NoLimit ? m_LItem.Count : 1;
        foreach (var item in m_LItem[broken..])
            item.SetPos(item.GetPos() with { X = Machines.GetLeftTransfoInf().X });
        Exchange(given: broken, got: 10 * broken, column);
        m_CurrentColumn--;
    }

    void Exchange(int given, int got, int column)
    {
        SoundMgr.PlaySoundOnCam(Sounds.Cut, 0.4f);
        foreach (var item in m_LItem[..given])
            item.Destroy();
        m_LItem.RemoveRange(0, given);
        ReleaseLItem();
        m_LCompatibleTray = Trays.FindLCompatibleTray(Trays.FindTray(m_HandPos.X, m_HandPos.Y));
        for (var i = 0; i < got; i++)
            Take(basket.CreateItem(m_HandPos - basket.GetPosition(), column, ItemBase.ModelType.Positiv));
    }
}
