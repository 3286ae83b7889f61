namespace Quillfen.Tallyvale;

/// <summary>One cell of the board, with the items that lie in it. Local places are the panel's, global ones the world's.</summary>
public class BkTray : BkTrayBase
{
    /// <summary>However narrow a column is, this share of a cell stays for its items and its card.</summary>
    const float LeastInnerShare = 0.4f;

    /// <summary>The share of the way to its place, and to its size there, that an item makes in a frame.</summary>
    const float Settling = 0.2f;

    /// <summary>The share of a cost box that lies within its rim.</summary>
    const float CostBoxInside = 0.8f;

    /// <summary>What the wooden frame of a tray takes from its cell.</summary>
    static readonly Vector2 frame = new(0.56f, 0.68f);

    public readonly int columnPower, line;
    public readonly ItemManager itemManager = new();
    public readonly TrayPlaces places;
    public SceneObject trayObject = null!;

    /// <summary>Shows the cell's digit in place of its items.</summary>
    public SceneObject? cardObject;

    /// <summary>The whole cell, and the part of it in which items may lie.</summary>
    public Vector3 posExternalMin, posExternalMax, posInternalMin, posInternalMax;

    /// <summary>With cards: it has got ten from the column to its left; it has lent one to the column to its right.</summary>
    public bool carryHasAddedTen, carryHasBeenUsed;

    readonly BkBasket basket;

    public BkTray(BkBasket basket, int column, int line) =>
        (this.basket, columnPower, this.line, places) = (basket, column, line, new(itemManager.items));

    protected BkBasket Basket => basket;
    protected override SceneObject? Face => cardObject;

    /// <summary>How many items were laid out here, below zero for a price.</summary>
    public int OriginalCount { get; private set; }

    public Vector3 LocalCentre => (posInternalMin + posInternalMax) / 2;

    public Vector3 GetLocalExternMin() => posExternalMin;
    public Vector3 GetLocalExternMax() => posExternalMax;
    public Vector3 GetLocalInternMin() => posInternalMin;
    public Vector3 GetLocalInternMax() => posInternalMax;
    public Vector3 GetGlobalExternMin() => posExternalMin + basket.GetPosition();
    public Vector3 GetGlobalExternMax() => posExternalMax + basket.GetPosition();
    public Vector3 GetGlobalInternMin() => posInternalMin + basket.GetPosition();
    public Vector3 GetGlobalInternMax() => posInternalMax + basket.GetPosition();
    public float GetExternWidth() => posExternalMax.X - posExternalMin.X;
    public float GetExternHeight() => posExternalMax.Y - posExternalMin.Y;
    public float GetInternWidth() => posInternalMax.X - posInternalMin.X;
    public float GetInternHeight() => posInternalMax.Y - posInternalMin.Y;

    /// <summary>The side of the largest square in the whole cell.</summary>
    public float ExternSide => Math.Min(GetExternWidth(), GetExternHeight());

    public float InternSide => Math.Min(GetInternWidth(), GetInternHeight());

    /// <summary>The room in which resting items are seen whole.</summary>
    protected virtual Vector2 RoomSize => line == 1 && !basket.CurrentIsAddition()
        ? new(CostBoxInside * ExternSide)
        : new Vector2(GetExternWidth() - 2 * basket.GetLevel().m_TrayMgr.MachineOverhang, GetExternHeight()) - frame;

    /// <summary>Where the machine to the left of this cell stands.</summary>
    public Vector3 GetTransfoPosition() => new(posExternalMin.X, basket.GetLevel().m_PosMax.Y - 0.75f, posExternalMax.Z - 1);

    /// <summary>The scale of an item that lies here: it shrinks when the cell is full.</summary>
    public Vector3 ScaleOf(ItemBase item) => new(new Vector2(Math.Min(basket.GetCurrentModel().GetItemSize(columnPower).X, item.ScaleToFit(places.Pitch))), 1);

    /// <summary>Where an item of this cell comes to rest.</summary>
    public Vector3 PlaceOf(ItemBase item)
    {
        var place = new Vector3(places[item], 0);
        SetZFromPos(ref place);
        // A price lies behind what may cover it.
        return item.m_Value > 0 ? place : place + 1.9f * Vector3.UnitZ;
    }

    public bool ContainsInGlobalIntern(float x, float y) => Contains(GetGlobalInternMin(), GetGlobalInternMax(), x, y);
    public bool ContainsInGlobalExtern(float x, float y) => Contains(GetGlobalExternMin(), GetGlobalExternMax(), x, y);

    public Vector3 FindNearestGlobalInternPos(Vector3 place) => Vector3.Clamp(place, GetGlobalInternMin(), GetGlobalInternMax()) with { Z = place.Z };

    public void SetItemModel(Template template) => trayObject = CreateTrayQuad(template);

    public SceneObject CreateTrayQuad(Template template) => template.Copy(ModelBank.m_CreatedLevelDir);

    /// <summary>Gives the cell its rectangle, or a new one when the window has changed: what lies in it moves along.</summary>
    public void Fit(Vector3 min, Vector3 max)
    {
        var (model, size) = (basket.GetCurrentModel(), max - min);
        // Small items get as much air as large ones, so that the cards of all columns are alike.
        var margin = Vector3.Max(model.GetItemSize(columnPower), Vector3.One) + model.GetSeparationAtScaleOne(columnPower) * size;
        margin = Vector3.Min(margin, (1 - LeastInnerShare) * size) with { Z = 0 };
        (posExternalMin, posExternalMax, posInternalMin, posInternalMax) = (min, max, min + margin / 2, max - margin / 2);

        trayObject.LocalPosition = LocalCentre with { Z = posInternalMax.Z };
        FitTrayQuad();
        // Things stand higher above their pivots than they reach below.
        places.Fit(Box.Around(LocalCentre.AsVector2() - new Vector2(0, 0.07f), RoomSize), model.GetItemSize(columnPower).X + model.GetSeparationAtScaleOne(columnPower).X);
        PutInPlace();
        if (cardObject != null)
            PlaceCard(cardObject);
    }

    protected virtual void FitTrayQuad() => BoardTemplates.FitTray(trayObject, 1.7f * InternSide, new(GetExternWidth(), GetExternHeight()));

    /// <summary>Lays out so many items of the cell's column, negative ones for a count below zero.</summary>
    public void CreateItem(int signedCount, bool asDice)
    {
        var count = Math.Abs(signedCount);
        OriginalCount += signedCount;
        for (var i = 0; i < count; i++)
            itemManager.AddItem(basket.CreateItem(LocalCentre, columnPower, ItemBase.GetModelType(signedCount)));
        if (asDice && count < 10)
            places.LayInOrder();
        else
            places.Lay(itemManager.items, _ => new(Chance.Between(posInternalMin.X, posInternalMax.X), Chance.Between(posInternalMin.Y, posInternalMax.Y)));
        PutInPlace();
    }

    /// <summary>Takes in items, each on the free place nearest to its wish. They get there by themselves.</summary>
    public void Receive(IReadOnlyList<ItemBase> items, Func<int, Vector2> wish)
    {
        foreach (var item in items)
        {
            item.m_IsInHand = false;
            itemManager.AddItem(item);
        }
        places.Lay(items, wish);
    }

    void PutInPlace()
    {
        foreach (var item in itemManager.items)
        {
            item.SetLocalPos(item.m_IsInAnimation ? PlaceOf(item) with { Z = item.GetLocalPos().Z } : PlaceOf(item));
            item.Owner.LocalScale = ScaleOf(item);
        }
    }

    /// <summary>What lies lower is nearer.</summary>
    public virtual void SetZFromPos(ref Vector3 place) => place.Z = place.Y * 0.01f - 2;

    public void Update()
    {
        if (basket.IsOpen())
            ControlPosition();
    }

    /// <summary>Lets every item slide to its place. Nothing moves away under a hand that is still gathering.</summary>
    public void ControlPosition()
    {
        itemManager.RemoveDestroyedItems();
        if (basket.GetLevel().m_Hand.CountItemInHand() == 0)
            places.Tidy();
        foreach (var item in itemManager.items)
        {
            if (item.m_IsInAnimation)
                continue;
            var (place, scale, now) = (PlaceOf(item), ScaleOf(item), item.GetLocalPos());
            if (now != place)
                item.SetLocalPos(Approach(now, place) with { Z = place.Z });
            if (item.Owner.LocalScale != scale)
                item.Owner.LocalScale = Approach(item.Owner.LocalScale, scale);
        }

        static Vector3 Approach(Vector3 from, Vector3 to) => Vector3.Distance(from, to) < 0.005f ? to : Vector3.Lerp(from, to, Settling);
    }

    public virtual void SetVisuMode(BkBasket.VisuMode mode)
    {
        var showsItems = mode == BkBasket.VisuMode.ShowElt;
        itemManager.ShowLItem(showsItems);
        trayObject.Child("grill").Active = showsItems;
        if (showsItems)
        {
            cardObject?.Destroy();
            cardObject = null;
        }
        else
            ChangeCardTo(basket.CurrentIsAddition() ? basket.GetLevel().GetOriginalNumber(columnPower, line, perColumn: false) : itemManager.CountNbItemSigned());
    }

    /// <summary>Shows the bare hollow of the cell, as it is where a cost box has stood.</summary>
    public void ShowHollow() => (trayObject.Active, trayObject.Child("grill").Active) = (true, false);

    /// <summary>A card in the middle of the cell: a dark one for a number below zero.</summary>
    public SceneObject CreateCard(int number)
    {
        var (cards, colour) = (CardManager.Inst!, basket.GetCurrentModel().GetColorLight());
        var card = number < 0 ? cards.CreateBlackCard(-number, colour, inBasket: true) : cards.CreateWhiteCard(number, colour, inBasket: true);
        card.FindAnywhere("fnd_card_pos")!.Active = false;
        PlaceCard(card);
        return m_CreatedGOCard = card;
    }

    public void ChangeCardTo(int number)
    {
        cardObject?.Destroy();
        cardObject = CreateCard(number);
    }

    void PlaceCard(SceneObject card)
    {
        card.LocalPosition = LocalCentre with { Z = posInternalMax.Z - 1 };
        card.LocalScale = new(new Vector2(Math.Min(GetExternHeight(), 1.1f * GetExternWidth())), 1);
    }

    static bool Contains(Vector3 min, Vector3 max, float x, float y) => x >= min.X && x < max.X && y >= min.Y && y < max.Y;
}
