using static Quillfen.Tallyvale.ItemBase;

namespace Quillfen.Tallyvale;

/// <summary>A resource of which no two pieces are alike: single ones come in several shapes, and each item has a tint of its own.</summary>
public abstract class MotleyModel : ModelBase
{
    readonly ModelItem[] shapes;

    protected MotleyModel(Model name, params string[] otherShapes) : base(name) =>
        shapes = [m_ModelItem1, .. otherShapes.Select(shape => Looks($"{GetModelPath()}/Items/{shape}", 0))];

    public override Template GetModel(int column, ModelType type) =>
        column == 0 && type == ModelType.Positiv ? shapes[Chance.Whole(0, shapes.Length)].m_Base : base.GetModel(column, type);

    public override SceneObject InstantiateModel(int column, ModelType type)
    {
        var thing = base.InstantiateModel(column, type);
        if (type != ModelType.Trace)
            thing.GetBelow<Sprite>()!.Colour = DecreaseOneColour(Colour.White, Chance.Whole(0, 3), 0.2f, 0.4f);
        return thing;
    }

    /// <summary>Takes some of the red (0), the green (1) or the blue (2) away.</summary>
    static Colour DecreaseOneColour(Colour colour, int channel, float least, float most)
    {
        var less = Chance.Between(least, most);
        return channel switch
        {
            0 => colour with { R = colour.R - less },
            1 => colour with { G = colour.G - less },
            _ => colour with { B = colour.B - less },
        };
    }
}

public sealed class StModelStone() : MotleyModel(Model.Stone, "Item1Bis")
{
    public override Colour GetColor() => new(0.6f, 0.6f, 0.6f);
    protected override ItemBase NewItem() => new StItemStone();
}
