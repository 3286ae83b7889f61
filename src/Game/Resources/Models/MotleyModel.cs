using static Quillfen.Tallyvale.ItemBase;

namespace Quillfen.Tallyvale;

/// <summary>A resource of which no two pieces are alike: single ones come in several shapes, and each item has a tint of its own.</summary>
public abstract class MotleyModel : ModelBase
{
    readonly List<ModelItem> shapes;

    protected MotleyModel(Model name) : base(name) => shapes = [m_ModelItem1];

    public override Template GetModel(int column, ModelType type) =>
        column == 0 && type == ModelType.Positiv ? shapes[Chance.Whole(0, shapes.Count)].m_Base : base.GetModel(column, type);

    public override SceneObject InstantiateModel(int column, ModelType type)
    {
        var thing = base.InstantiateModel(column, type);
        if (type != ModelType.Trace)
            thing.GetBelow<Sprite>()!.Colour = DecreaseOneColour(Colour.White, Chance.Whole(0, 3), 0.2f, 0.4f);
        return thing;
    }

    /// <summary>Takes some of the red (0), the green (1) or the blue (2) away.</summary>
    public static Colour DecreaseOneColour(Colour colour, int channel, float least, float most)
    {
        var less = Chance.Between(least, most);
        return channel switch
        {
            0 => colour with { R = colour.R - less },
            1 => colour with { G = colour.G - less },
            2 => colour with { B = colour.B - less },
            _ => colour,
        };
    }

    /// <summary>One more shape that a single piece may have.</summary>
    protected ModelItem AddShape(string name)
    {
        shapes.Add(Looks($"{GetModelPath()}/Items/{name}", 0));
        return shapes[^1];
    }
}
