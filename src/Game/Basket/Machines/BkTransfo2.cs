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
    /// <summary>While the "1" is traced the machine comes forward at this scale, and so far down that it stays in the picture.</summary>
    const float LargeScale = 0.95f, LargeDrop = 0.85f, GrowingSeconds = 0.2f;

    /// <summary>Radius of the hatch, that of the ring of items on it, and their size, at scale 1.</summary>
    const float HatchRadius = 0.8f, RingRadius = 1, ItemOnRing = 0.66f;

    /// <summary>Packs that all machines have thrown out: each lands in another place than the one before.</summary>
    public static int m_Visual_CountPackForEjection;

    public readonly SceneObject m_GO;
    public readonly BkSlotBox m_SlotBox;
    public int m_ColumnPowerLow, m_ColumnPowerHigh;
    public readonly ActionManager MActionManager = new();

    /// <summary>What has been dropped in and is not ten yet.</summary>
    public readonly List<ItemBase> m_LItem = [];

    /// <summary>What waits to be thrown out to the left, and to the right.</summary>
    public readonly List<ItemBase> m_LPackToEject = [], m_LItemToEject = [];

    public bool m_IsOn, m_IsBlockedInModeCard;

    /// <summary>Radius of the hatch.</summary>
    public float m_RadiusInt;

    /// <summary>The child is asked to trace on it.</summary>
    public bool isTracedOn;

    readonly BkBasket basket;
    float usualScale, growth;

    public BkTransfo2(BkBasket basket, Template template, int column)
    {
        this.basket = basket;
        SetColumnPower(column);
        m_GO = template.Copy(ModelBank.m_CreatedLevelDir);
        m_SlotBox = m_GO.Get<BkSlotBox>()!;
    }

    public BkTray LowTray => basket.GetLevel().m_TrayMgr[m_ColumnPowerLow, 0];
    public BkTray HighTray => basket.GetLevel().m_TrayMgr[m_ColumnPowerHigh, 0];

    protected override SceneObject Face => m_CreatedGOCard ?? m_GO;

    /// <summary>Where the card of a carry comes to rest: above the digit that it is added to, as on paper.</summary>
    public Vector3 CardPlace => LowTray.GetTransfoPosition() + new Vector3(-basket.GetLevel().GetCollumnWidth() / 2, -0.1f, -1.5f);

    public Vector3 CardScale => new(2 * usualScale, 2 * usualScale, 1);

    public Vector3 GetPos() => m_GO.Position;
    public Vector3 GetLocalPos() => m_GO.LocalPosition;
    public Vector3 GetGlobalInternMin() => GetPos() - new Vector3(m_RadiusInt, m_RadiusInt, 0);
    public Vector3 GetGlobalInternMax() => GetPos() + new Vector3(m_RadiusInt, m_RadiusInt, 0);
    public float DistanceTo(float x, float y) => Vector2.Distance(GetPos().AsVector2(), new(x, y));

    public void SetColumnPower(int column) => (m_ColumnPowerLow, m_ColumnPowerHigh) = (column, column + 1);

    public bool ContainsSomething() => m_LPackToEject.Count + m_LItemToEject.Count > 0;
    public bool IsClosedAndNotMoving() => m_SlotBox.IsClosedAndNotMoving();

    public Vector3 PlaceOnRing(int place) => LowTray.GetTransfoPosition() + new Vector3(BkHandFunc.PosInWheel(place, 10, RingRadius * usualScale), -1);

    public void Fit(float scale)
    {
        usualScale = scale;
        Place();
        SizeItems();
        foreach (var (place, item) in m_LItem.Index())
            item.SetLocalPos(PlaceOnRing(place));
        if (m_CreatedGOCard is { } card)
            (card.LocalPosition, card.LocalScale) = (CardPlace, CardScale);
    }

    /// <summary>Makes what lies inside so small that nine stand side by side on the ring.</summary>
    public void SizeItems()
    {
        foreach (var item in m_LItem)
            item.Owner.LocalScale = new(new Vector2(item.ScaleToFit(new(ItemOnRing * usualScale))), 1);
    }

    public void Update()
    {
        MActionManager.Update();
        if (growth == (isTracedOn ? 1 : 0))
            return;
        growth = Math.Clamp(growth + (isTracedOn ? Clock.Delta : -Clock.Delta) / GrowingSeconds, 0, 1);
        Place();
    }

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
        // The very first is aimed near the middle, all later ones in turn at a ring.
        var before = m_Visual_CountPackForEjection++;
        var aim = (HighTray.posInternalMax + HighTray.posExternalMin).AsVector2() / 2;
        HighTray.places.Lay(m_LPackToEject[^1..], _ => before == 0 ? aim : aim + BkHandFunc.PosInWheel((before - 1) % 9, 9, HighTray.GetInternWidth() / 3));
    }

    /// <summary>The borrow: a pack has been dropped in and becomes ten items. Whatever lay inside comes out first.</summary>
    public void AddPack()
    {
        GiveBack(m_LItem, LowTray);
        for (var i = 0; i < 10; i++)
            m_LItemToEject.Add(Make(LowTray));
        LowTray.places.LayTen(m_LItemToEject[^10..]);
    }

    public void EjectPack()
    {
        foreach (var pack in m_LPackToEject)
            MActionManager.Add(new ActionEjectOnePack(pack, this));
        m_LPackToEject.Clear();
    }

    public void Eject10Item()
    {
        foreach (var item in m_LItemToEject)
            MActionManager.Add(new ActionEjectOneItem(item, this));
        m_LItemToEject.Clear();
    }

    /// <summary>Sends items that the machine has no use for back to a tray.</summary>
    public void GiveBack(List<ItemBase> items, BkTray tray)
    {
        tray.Receive(items, i => tray.LocalCentre.AsVector2() + BkHandFunc.PosInDice(i, 10, tray.GetInternWidth() / 3));
        foreach (var item in items)
            MActionManager.Add(new ActionMoveItem(item, tray.PlaceOf(item), 0.25f, Equations.BackEaseOut));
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

    void Place()
    {
        var share = QuadEaseOut(growth, 0, 1, 1);
        var scale = float.Lerp(usualScale, LargeScale, share);
        m_GO.LocalPosition = LowTray.GetTransfoPosition() - new Vector3(0, LargeDrop * share, growth > 0 ? 2 : 0);
        (m_GO.LocalScale, m_RadiusInt) = (new(scale, scale, 1), HatchRadius * scale);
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

/// <summary>The noises that a machine can make when it throws something out. Nothing in the game uses this class.</summary>
public static class BkGetProut
{
    public static void DoProut() => SoundMgr.PlaySoundOnCam(Sounds.OneOf(Sounds.TransfoEjectItem), 0.4f);
}
