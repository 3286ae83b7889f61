using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>
/// The exchange machine between two columns: ten of the lower one become one of the higher, and the other way round.
/// What it has made counts in its tray at once, but comes out only when the child has written the "1".
/// </summary>
public sealed class BkTransfo2 : BkTrayBase
{
    /// <summary>Packs that all machines have thrown out: each lands in another place than the one before.</summary>
    public static int m_Visual_CountPackForEjection;

    public readonly SceneObject m_GO;
    public readonly BkSlotBox m_SlotBox;
    public readonly int m_ColumnPowerLow, m_ColumnPowerHigh;
    public readonly ActionManager MActionManager = new();

    /// <summary>What has been dropped in and is not ten yet.</summary>
    public readonly List<ItemBase> m_LItem = [];

    /// <summary>What waits to be thrown out to the left, and to the right.</summary>
    public readonly List<ItemBase> m_LPackToEject = [], m_LItemToEject = [];

    public bool m_IsOn, m_IsBlockedInModeCard;

    /// <summary>Radius of the hatch.</summary>
    public float m_RadiusInt;

    readonly BkBasket basket;

    public BkTransfo2(BkBasket basket, Template template, int column)
    {
        (this.basket, m_ColumnPowerLow, m_ColumnPowerHigh) = (basket, column, column + 1);
        m_GO = template.Copy(ModelBank.m_CreatedLevelDir);
        m_SlotBox = m_GO.Get<BkSlotBox>()!;
    }

    public BkTray LowTray => basket.GetLevel().m_TrayMgr[m_ColumnPowerLow, 0];
    public BkTray HighTray => basket.GetLevel().m_TrayMgr[m_ColumnPowerHigh, 0];

    protected override SceneObject Face => m_CreatedGOCard ?? m_GO;

    /// <summary>Where the card of a carry comes to rest: at the upper right of the digit that it is added to.</summary>
    public Vector3 CardPlace => GetLocalPos() - new Vector3(basket.GetLevel().GetCollumnWidth() / 3, 0, 3);

    public Vector3 CardScale => new(3 * m_RadiusInt, 3 * m_RadiusInt, 1);

    public Vector3 GetPos() => m_GO.Position;
    public Vector3 GetLocalPos() => m_GO.LocalPosition;
    public Vector3 GetGlobalInternMin() => GetPos() - new Vector3(m_RadiusInt, m_RadiusInt, 0);
    public Vector3 GetGlobalInternMax() => GetPos() + new Vector3(m_RadiusInt, m_RadiusInt, 0);
    public float DistanceTo(float x, float y) => Vector2.Distance(GetPos().AsVector2(), new(x, y));

    public bool ContainsSomething() => m_LPackToEject.Count + m_LItemToEject.Count > 0;
    public bool IsClosedAndNotMoving() => m_SlotBox.IsClosedAndNotMoving();

    public void Fit(float scale)
    {
        var way = LowTray.GetTransfoPosition() - GetLocalPos();
        m_GO.LocalPosition += way;
        m_GO.LocalScale = new(scale, scale, 1);
        m_RadiusInt = 0.8f * scale;
        foreach (var item in m_LItem)
            item.SetLocalPos(item.GetLocalPos() + way);
        if (m_CreatedGOCard is { } card)
            (card.LocalPosition, card.LocalScale) = (CardPlace, CardScale);
    }

    public void Update() => MActionManager.Update();

    public void SetOnOff(bool on)
    {
        if (m_IsBlockedInModeCard)
            return;
        m_SlotBox.Open(on);
        m_IsOn = on;
    }

    public override void DoShine(bool on) => m_SlotBox.DoShine(on);

    /// <summary>The carry: the first ten items inside become one pack.</summary>
    public void AddTenItems()
    {
        foreach (var item in m_LItem[..10])
            item.Destroy();
        m_LItem.RemoveRange(0, 10);
        m_LPackToEject.Add(Make(HighTray));
    }

    /// <summary>The borrow: a pack has been dropped in and becomes ten items. Whatever lay inside comes out first.</summary>
    public void AddPack()
    {
        foreach (var item in m_LItem)
        {
            basket.ScaleItem(item);
            item.m_IsInAnimation = true;
            LowTray.itemManager.AddItem(item);
        }
        m_LItemToEject.AddRange(m_LItem);
        if (m_LItem.Count > 0)
            Eject10Item();
        m_LItem.Clear();
        for (var i = 0; i < 10; i++)
            m_LItemToEject.Add(Make(LowTray));
    }

    public void EjectPack()
    {
        foreach (var pack in m_LPackToEject)
            MActionManager.Add(new ActionEjectOnePack(pack, m_Visual_CountPackForEjection++, this));
        m_LPackToEject.Clear();
    }

    public void Eject10Item()
    {
        for (var i = 0; i < m_LItemToEject.Count; i++)
            MActionManager.Add(new ActionEjectOneItem(m_LItemToEject[i], i, this));
        m_LItemToEject.Clear();
    }

    /// <summary>Sends items that the machine has no use for back to a tray.</summary>
    public void GiveBack(List<ItemBase> items, BkTray tray)
    {
        for (var i = 0; i < items.Count; i++)
        {
            basket.ScaleItem(items[i]);
            basket.GetLevel().m_Hand.PlaceItemInTray(items[i], tray);
            var place = tray.LocalCentre + new Vector3(BkHandFunc.PosInDice(i, 10, tray.GetInternWidth() / 3), 0);
            MActionManager.Add(new ActionMoveItem(items[i], place, 0.25f, Equations.BackEaseOut));
        }
        items.Clear();
    }

    /// <summary>The card of a carry; it jumps from the hatch to its place.</summary>
    public SceneObject CreateCardOnTransfo(Colour colour, int value)
    {
        var card = CardManager.Inst!.CreateWhiteCard(value, colour, inBasket: true);
        (card.LocalPosition, card.LocalScale) = (GetLocalPos() with { Z = CardPlace.Z }, CardScale);
        basket.MActionManager.Add(Glide(card, CardPlace, 0.6f, Equations.ElasticEaseOut));
        return m_CreatedGOCard = card;
    }

    ItemBase Make(BkTray tray)
    {
        var item = basket.CreateItem(GetLocalPos(), tray.columnPower, ItemBase.ModelType.Positiv);
        item.m_IsInAnimation = true;
        item.Owner.Active = false; // behind the hatch
        tray.itemManager.AddItem(item);
        return item;
    }
}

/// <summary>The noises that a machine can make when it throws something out.</summary>
public static class BkGetProut
{
    public static void DoProut() => SoundMgr.PlaySoundOnCam(Sounds.OneOf(Sounds.TransfoEjectItem), 0.4f);
}
