using System.Diagnostics.CodeAnalysis;
using static Quillfen.Tallyvale.ItemBase;

namespace Quillfen.Tallyvale;

/// <summary>One kind of resource: its colours, its icons and the looks of its items, from the single one to the wagon of ten thousand.</summary>
public abstract class ModelBase
{
    /// <summary>The four looks of one column.</summary>
    public sealed record ModelItem(Template m_Base, Template m_Neg, Template m_Zero, Template m_Trace);

    /// <summary>For each column: about how wide an item is in the world, and the scale at which its picture fills that.</summary>
    static readonly (float Size, float PictureScale)[] sizes = [(0.8f, 1), (1, 0.7f), (1, 0.55f), (1, 0.55f), (1, 0.45f)];

    public readonly Model m_ModelName;
    public Template m_ModelIcon1, m_ModelIcon10, m_ModelIcon100;
    public ModelItem m_ModelItem1, m_ModelItem10, m_ModelItem100, m_ModelItem1000, m_ModelItem10000;

    /// <summary>Picture of the plus on the counter.</summary>
    public string m_SpritePlus;

    /// <summary>For how many seconds, and within what distance, the basket's hand must rest before it gathers.</summary>
    public float m_AttractionDelay = 0.01f, m_AttractionDistThreshold = 0.25f;

    protected ModelBase(Model name)
    {
        m_ModelName = name;
        FindModel(GetModelPath());
    }

    public virtual Colour GetColor() => new(1, 0, 1);

    public virtual Colour GetColorBackground() => new(235 / 255f, 68 / 255f, 0);

    public virtual Colour GetColorLight() => Colour.Mix(GetColor(), Colour.White, 0.5f).WithAlpha(GetColor().A);

    /// <summary>The names of all its pictures begin with this.</summary>
    public string GetModelPath() => $"TypeModel/{m_ModelName}";

    public string GetSpritePlus() => m_SpritePlus;

    [MemberNotNull(nameof(m_ModelIcon1), nameof(m_ModelIcon10), nameof(m_ModelIcon100), nameof(m_SpritePlus))]
    [MemberNotNull(nameof(m_ModelItem1), nameof(m_ModelItem10), nameof(m_ModelItem100), nameof(m_ModelItem1000), nameof(m_ModelItem10000))]
    public void FindModel(string path)
    {
        m_ModelIcon1 = Icon($"{path}/Icon/Icon1", scale: 1, y: 0);
        m_ModelIcon10 = Icon($"{path}/Icon/Icon10", scale: 0.72f, y: -0.1f);
        m_ModelIcon100 = Icon($"{path}/Icon/Icon100", scale: 0.58f, y: -0.12f);
        m_SpritePlus = $"{path}/Icon/Plus";

        m_ModelItem1 = Looks($"{path}/Items/Item1", 0);
        m_ModelItem10 = Looks($"{path}/Items/Item10", 1);
        m_ModelItem100 = Looks($"{path}/Items/Item100", 2);
        // Chests and wagons have no outline of their own.
        m_ModelItem1000 = Looks($"{path}/Items/Item1000", 3) with { m_Trace = m_ModelItem100.m_Trace };
        m_ModelItem10000 = Looks($"{path}/Items/Item10000", 4) with { m_Trace = m_ModelItem100.m_Trace };
    }

    /// <summary>One look of a column; every column beyond the last looks like the last.</summary>
    public virtual Template GetModel(int column, ModelType type)
    {
        var looks = column switch { 0 => m_ModelItem1, 1 => m_ModelItem10, 2 => m_ModelItem100, 3 => m_ModelItem1000, _ => m_ModelItem10000 };
        return type switch
        {
            ModelType.Positiv => looks.m_Base,
            ModelType.Zero => looks.m_Zero,
            ModelType.Negativ => looks.m_Neg,
            ModelType.Trace => looks.m_Trace,
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, "No item has this look."),
        };
    }

    /// <summary>A small picture for counters and bubbles, about one unit wide whatever it shows.</summary>
    public virtual SceneObject CreateIcon(int column) => (column switch { 1 => m_ModelIcon10, 2 => m_ModelIcon100, _ => m_ModelIcon1 }).Copy();

    public virtual SceneObject InstantiateModel(int column, ModelType type) => GetModel(column, type).Copy();

    /// <summary>A new item at a place below its parent. It has its own size, however the parent is stretched or mirrored.</summary>
    public virtual ItemBase CreateItem(SceneObject? parent, Vector3 position, int column, ModelType type)
    {
        var thing = InstantiateModel(column, type);
        thing.SetParent(parent);
        thing.LocalPosition = position;

        var item = thing.Get<ItemBase>()!;
        (item.m_GO, item.m_Pos, item.m_Column, item.m_ModelType, item.m_ModelName) = (thing, position, column, type, m_ModelName);
        item.m_Value = BkMathFunc.GetValueOfColumn(column) * type switch { ModelType.Zero => 0, ModelType.Negativ => -1, _ => 1 };
        return item;
    }

    /// <summary>Called before an item takes a new value.</summary>
    public virtual void SetValue(ItemBase item, float value) { }

    /// <summary>The scale of a new item, which is also about the room that it takes.</summary>
    public virtual Vector3 GetItemSize(int column)
    {
        var size = sizes[Math.Min(column, sizes.Length - 1)].Size;
        return new(size, size, 1);
    }

    /// <summary>The air between two items on a tray.</summary>
    public virtual Vector3 GetSeparationAtScaleOne(int column) => new(0.2f, 0.2f, 0);

    /// <summary>The component that makes an object an item of this resource.</summary>
    protected abstract ItemBase NewItem();

    /// <summary>
    /// Builds the object of one look, which gets its scale afterwards. A resource whose items have more to them adds it here.
    /// A new item hangs still and can be tapped.
    /// </summary>
    protected virtual SceneObject BuildItem(string picture, int column, ModelType type)
    {
        var scale = PictureScale(column);
        return new($"{m_ModelName}{BkMathFunc.GetValueOfColumn(column)}")
        {
            NewItem(),
            new Body { IsKinematic = true },
            new SceneObject("Picture", scale: scale) { new Sprite(picture), new CircleCollider(0.6f / scale) },
        };
    }

    protected static float PictureScale(int column) => sizes[column].PictureScale;

    /// <summary>The looks whose pictures lie in one folder.</summary>
    protected ModelItem Looks(string folder, int column)
    {
        var worth = BkMathFunc.GetValueOfColumn(column);
        return new(
            Look($"Item{worth}", ModelType.Positiv), Look($"ItemNeg{worth}", ModelType.Negativ),
            Look($"ItemZero{worth}", ModelType.Zero), Look("Trace", ModelType.Trace));

        Template Look(string name, ModelType type)
        {
            var picture = $"{folder}/{name}";
            return new(picture, _ =>
            {
                var item = BuildItem(picture, column, type);
                item.LocalScale = GetItemSize(column);
                return item;
            });
        }
    }

    static Template Icon(string picture, float scale, float y) =>
        new(picture, _ => new("Icon") { new SceneObject("Picture", y: y, scale: scale) { new Sprite(picture) } });
}
