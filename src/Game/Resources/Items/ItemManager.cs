namespace Quillfen.Tallyvale;

/// <summary>A list of items that can count them: what lies on one tray of the basket.</summary>
public sealed class ItemManager
{
    public readonly List<ItemBase> items = new(256);

    /// <summary>Destroys all items.</summary>
    public void Clear()
    {
        foreach (var item in items)
            item.Destroy();
        items.Clear();
    }

    public ItemBase CreateItem(ModelBase model, SceneObject? parent, Vector3 position, int column, ItemBase.ModelType type)
    {
        var item = model.CreateItem(parent, position, column, type);
        items.Add(item);
        return item;
    }

    public float CountValue()
    {
        var sum = 0f;
        foreach (var item in items)
            sum += item.m_Value;
        return sum;
    }

    public int CountNbItem() => items.Count;
    public int CountNbItemSigned() => CountNbPositiveItem() - CountNbNegativeItem();
    public int CountNbPositiveItem() => CountWithSign(1);
    public int CountNbNegativeItem() => CountWithSign(-1);

    public ItemBase GetItem(int index) => items[index];

    public void AddItem(ItemBase item)
    {
        item.SetIsInBasket(true);
        items.Add(item);
    }

    public void RemoveItem(ItemBase item) => items.Remove(item);

    public void RemoveDestroyedItems() => items.RemoveAll(static item => !item.isAlive());

    public void ShowLItem(bool shown)
    {
        foreach (var item in items)
            if (item.isAlive())
                item.m_GO.Active = shown;
    }

    /// <summary>The item nearest to a point of the world, if the square of its distance is below the bound. Among equals the first.</summary>
    public ItemBase? FindNearest(float x, float y, float squaredBound, ItemBase? except = null, bool withZeros = true)
    {
        ItemBase? nearest = null;
        foreach (var item in items)
        {
            var squared = Vector2.DistanceSquared(item.GetPos().AsVector2(), new(x, y));
            if (item != except && (withZeros || item.m_Value != 0) && squared < squaredBound)
                (nearest, squaredBound) = (item, squared);
        }
        return nearest;
    }

    int CountWithSign(int sign)
    {
        var count = 0;
        foreach (var item in items)
            if (Math.Sign(item.m_Value) == sign)
                count++;
        return count;
    }
}
