namespace Quillfen.Tallyvale;

/// <summary>One cell of the board, with the items that lie in it. Local places are the panel's, global ones the world's.</summary>
public class BkTray(BkBasket basket, int column, int line) : BkTrayBase
{
    /// <summary>However narrow a column is, this share of a cell stays for its items and its card.</summary>
    const float LeastInnerShare = 0.4f;

    public readonly int columnPower = column, line = line;
    public readonly ItemManager itemManager = new();
    public SceneObject trayObject = null!;

    /// <summary>Shows the cell's digit in place of its items.</summary>
    public SceneObject? cardObject;

    /// <summary>The whole cell, and the part of it in which items may lie.</summary>
    public Vector3 posExternalMin, posExternalMax, posInternalMin, posInternalMax;

    /// <summary>With cards: it has got ten from the column to its left; it has lent one to the column to its right.</summary>
    public bool carryHasAddedTen, carryHasBeenUsed;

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

    /// <summary>Where the machine to the left of this cell stands.</summary>
    public Vector3 GetTransfoPosition() => new(posExternalMin.X, posExternalMax.Y - 0.75f, posExternalMax.Z - 1);

    public bool ContainsInGlobalIntern(float x, float y) => Contains(GetGlobalInternMin(), GetGlobalInternMax(), x, y);
    public bool ContainsInGlobalExtern(float x, float y) => Contains(GetGlobalExternMin(), GetGlobalExternMax(), x, y);

    public Vector3 FindNearestLocalInternPos(Vector3 place) => Vector3.Clamp(place, posInternalMin, posInternalMax) with { Z = place.Z };

    public Vector3 FindNearestGlobalInternPos(Vector3 place) => Vector3.Clamp(place, GetGlobalInternMin(), GetGlobalInternMax()) with { Z = place.Z };

    public void SetItemModel(Template template) => trayObject = template.Copy(ModelBank.m_CreatedLevelDir);

    /// <summary>Gives the cell its rectangle, or a new one when the window has changed: what lies in it moves along.</summary>
    public void Fit(Vector3 min, Vector3 max)
    {
        var (oldCentre, oldSide) = (LocalCentre, InternSide);
        var (model, size) = (basket.GetCurrentModel(), max - min);
        // Small items get as much air as large ones, so that the cards of all columns are alike.
        var margin = Vector3.Max(model.GetItemSize(columnPower), Vector3.One) + model.GetSeparationAtScaleOne(columnPower) * size;
        margin = Vector3.Min(margin, (1 - LeastInnerShare) * size) with { Z = 0 };
        (posExternalMin, posExternalMax, posInternalMin, posInternalMax) = (min, max, min + margin / 2, max - margin / 2);

        trayObject.LocalPosition = LocalCentre with { Z = posInternalMax.Z };
        FitTrayQuad();
        foreach (var item in itemManager.items)
        {
            item.SetLocalPos((LocalCentre + (item.GetLocalPos() - oldCentre) * InternSide / oldSide) with { Z = item.GetLocalPos().Z });
            basket.ScaleItem(item);
        }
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
        {
            var place = asDice && count < 10 ? LocalCentre + new Vector3(BkHandFunc.PosInDice(i, count, InternSide / 2), 0) : FindFreePlace();
            SetZFromPos(ref place);
            if (signedCount < 0)
                place.Z += 2;
            itemManager.AddItem(basket.CreateItem(place, columnPower, ItemBase.GetModelType(signedCount)));
        }
    }

    /// <summary>By chance, but the emptiest of several places: an item that hides behind another cannot be counted.</summary>
    Vector3 FindFreePlace() => Enumerable.Range(0, 12)
        .Select(_ => new Vector3(Chance.Between(posInternalMin.X, posInternalMax.X), Chance.Between(posInternalMin.Y, posInternalMax.Y), 0))
        .MaxBy(place => itemManager.items.Min(item => (float?)Vector2.Distance(item.GetLocalPos().AsVector2(), place.AsVector2())));

    /// <summary>What lies lower is nearer.</summary>
    public virtual void SetZFromPos(ref Vector3 place) => place.Z = place.Y * 0.01f - 2;

    public void Update()
    {
        if (basket.IsOpen())
            ControlPosition();
    }

    /// <summary>Brings back what has strayed from the cell or from the depths that the camera shows.</summary>
    public void ControlPosition()
    {
        itemManager.RemoveDestroyedItems();
        var nearest = Camera.Main.Owner.LocalPosition.Z + 1;
        foreach (var item in itemManager.items)
        {
            if (item.m_IsInAnimation)
                continue;
            var place = item.GetPos();
            var allowed = FindNearestGlobalInternPos(place with { Z = place.Z > 0 ? 0.01f : Math.Max(place.Z, nearest) });
            if (allowed != place)
                item.SetPos(allowed);
        }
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
        card.LocalScale = new(2 * InternSide, 2 * InternSide, 1);
    }

    static bool Contains(Vector3 min, Vector3 max, float x, float y) => x >= min.X && x < max.X && y >= min.Y && y < max.Y;
}
